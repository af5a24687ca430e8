#include "modules/userslist/model/UserVO.h"

#include "lib/texts/Resource.h"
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

QString UserVO::description() const {
    QStringList signs;
    if (hand)
        signs.append(text("usersList", "icoHand"));
    if (emotions() == AGREE)
        signs.append(text("usersList", "icoAgree"));
    if (emotions() == DISAGREE)
        signs.append(text("usersList", "icoDisagree"));
    if (emotions() == SAD)
        signs.append(text("usersList", "icoSad"));
    if (audioStatus() == ON)
        signs.append(text("usersList", "icoMicOn"));
    if (videoStatus() == ON)
        signs.append(text("usersList", "icoCamOn"));
    if (desktopStatus() == ON)
        signs.append(text("usersList", "icoDeskOn"));
    return signs.join(", ");
}

QString UserVO::trimmed(QString name) {
    return Utils::trim(name);
}

QString UserVO::completed(QString address) {
    const qsizetype protocol = address.indexOf("://");
    return portalAddress.isEmpty() || (protocol >= 1 && protocol <= 8) ? address : portalAddress + address;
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
    if (id->isEmpty())
        throw ArgumentError("A participant without an id");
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
