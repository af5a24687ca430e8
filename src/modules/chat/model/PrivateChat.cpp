#include "modules/chat/model/PrivateChat.h"

#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::chat {

bool PrivateChat::hasUser(const QString &userId) const {
    return std::ranges::any_of(users(), [&](const auto &user) { return user->id == userId; });
}

MessageUserVO PrivateChat::interlocutor() const {
    const QString ownId = ModelsFacade::getOwnUserId();
    const auto found = std::ranges::find_if(users(), [&](const auto &user) { return user->id != ownId; });
    return found == users->end() ? MessageUserVO() : **found;
}

void PrivateChat::rename(const QHash<QString, QString> &names) {
    std::vector<std::shared_ptr<MessageUserVO>> renamed = users;
    for (auto &user : renamed) {
        const QString name = names.value(user->id, user->name);
        if (name == user->name)
            continue;
        user = std::make_shared<MessageUserVO>(*user);
        user->name = name;
    }
    users = renamed;
}

void PrivateChat::update(const Chat &other) {
    Chat::update(other);
    users = dynamic_cast<const PrivateChat &>(other).users;
}

void PrivateChat::write(ParamsReader &out) const {
    Chat::write(out);
    out.writeArray(users());
}

void PrivateChat::read(ParamsReader &in) {
    Chat::read(in);
    users = in.readArray<MessageUserVO>();
}

} // namespace palvant::chat
