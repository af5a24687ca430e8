#pragma once

#include "core/modules/BasicModel.h"
#include "modules/personaldata/model/Profile.h"

namespace palvant::personaldata {

// Who the participant is. The first data is complete once the own id is known and the profile needs no more
// attention, whichever comes last.
class PersonalDataModel final : public BasicModel {
public:
    PersonalDataModel();

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

    void setUserId(const QString &id);
    void dataLoadingComplete();

    Field<QString> userId{this, "userId"};
    Field<bool> dataLoaded{this, "dataLoaded"};
    // As it was last read from the server; none before.
    Field<std::shared_ptr<Profile>> myProfile{this, "myProfile"};

    Field<QString> portalAddress{this, "portalAddress"};
    Field<bool> simpleAuth{this, "simpleAuth"};
    Field<bool> anonymousSimpleAuth{this, "anonymousSimpleAuth"};

private:
    void completeIfReady();
};

} // namespace palvant::personaldata
