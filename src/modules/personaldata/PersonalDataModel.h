#pragma once

#include "core/modules/BasicModel.h"
#include "modules/personaldata/model/Profile.h"

namespace palvant::personaldata {

// Who the participant is. The module has loaded once both are true: the server has told the participant's id,
// and the profile is accepted or the room doesn't ask for it.
class PersonalDataModel final : public BasicModel {
public:
    PersonalDataModel();

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

    void setUserId(const QString &id);
    void dataLoadingComplete();

    Field<QString> userId{this, "userId"};
    Field<bool> dataLoaded{this, "dataLoaded"};
    // The participant's own profile, as the server sent it last. A null pointer before that.
    Field<std::shared_ptr<Profile>> myProfile{this, "myProfile"};

    Field<QString> portalAddress{this, "portalAddress"};
    Field<bool> simpleAuth{this, "simpleAuth"};
    Field<bool> anonymousSimpleAuth{this, "anonymousSimpleAuth"};

private:
    void completeIfReady();
};

} // namespace palvant::personaldata
