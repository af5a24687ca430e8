#include "modules/conference/model/TranslationVO.h"

#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::conference {

TranslationVO::TranslationVO() {
    connect(this, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == "userId")
            followName();
    });
    followName();
}

void TranslationVO::followName() {
    disconnect(m_naming);
    if (userId->isEmpty()) {
        nameFreePlace();
        m_naming = connect(&Resource::i(), &Resource::textsChanged, this, &TranslationVO::nameFreePlace);
        return;
    }
    const auto user = ModelsFacade::getUserById(userId);
    name = user ? user->name : QString();
    if (user)
        m_naming =
            connect(user.get(), &Record::fieldChanged, this, [this, user = user.get()](const QString &field) {
                if (field == "name")
                    name = user->name;
            });
}

void TranslationVO::nameFreePlace() {
    name = text("conference", "labelNotSelected");
}

void TranslationVO::updateStream(const TranslationVO &other) {
    streamId = other.streamId;
    userId = other.userId;
}

std::shared_ptr<TranslationVO> TranslationVO::clone() const {
    auto copy = std::make_shared<TranslationVO>();
    copy->updateStream(*this);
    return copy;
}

void TranslationVO::write(ParamsReader &out) const {
    out.writeString(streamId);
    out.writeString(userId);
}

void TranslationVO::read(ParamsReader &in) {
    streamId = in.readString();
    userId = in.readString();
}

} // namespace palvant::conference
