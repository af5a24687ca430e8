#include "modules/userslist/model/UserVO.h"

#include "lib/utils/Utils.h"

namespace palvant::userslist {

void UserVO::update(const UserVO &other) {
    if (&other == this)
        return;
    id = other.id;
    name = other.name;
    role = other.role;
    audioStatus = other.audioStatus;
    videoStatus = other.videoStatus;
    hand = other.hand;
    emotions = other.emotions;
    desktopStatus = other.desktopStatus;
    image = other.image;
}

QString UserVO::trimmed(QString name) {
    return Utils::trim(name);
}

std::shared_ptr<UserVO> UserVO::clone() const {
    auto copy = std::make_shared<UserVO>();
    copy->update(*this);
    return copy;
}

void UserVO::write(ParamsReader &out) const {
    out.writeString(id);
    out.writeString(name);
    out.writeString(role);
    out.writeString(audioStatus);
    out.writeString(videoStatus);
    out.writeBoolean(hand);
    out.writeString(emotions);
    out.writeString(desktopStatus);
    out.writeString(image);
}

void UserVO::read(ParamsReader &in) {
    id = in.readString();
    name = in.readString();
    role = in.readString();
    audioStatus = in.readString();
    videoStatus = in.readString();
    hand = in.readBoolean();
    emotions = in.readString();
    desktopStatus = in.readString();
    image = in.readString();
}

} // namespace palvant::userslist
