#include "modules/chat/model/UserChat.h"

#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant::chat {

namespace {

// A role that may write in every chat, also if the server doesn't list it.
const QString ALWAYS_WRITES = "2";

void writeRoleIds(ParamsReader &out, const QStringList &ids) {
    out.writeIndefiniteArray({ids.begin(), ids.end()});
}

} // namespace

bool UserChat::canWrite() const {
    const auto user = ModelsFacade::getOwnUserModel();
    return user && writeRoles->contains(user->role->isEmpty() ? INDIVIDUAL_ROLE : user->role());
}

void UserChat::update(const Chat &other) {
    Chat::update(other);
    const auto &chat = dynamic_cast<const UserChat &>(other);
    name = chat.name;
    viewRoles = chat.viewRoles;
    writeRoles = chat.writeRoles;
}

void UserChat::write(ParamsReader &out) const {
    Chat::write(out);
    out.writeString(name);
    writeRoleIds(out, viewRoles);
    writeRoleIds(out, writeRoles);
}

void UserChat::read(ParamsReader &in) {
    Chat::read(in);
    name = in.readString();
    viewRoles = in.readTexts();
    writeRoles = in.readTexts() << ALWAYS_WRITES;
}

} // namespace palvant::chat
