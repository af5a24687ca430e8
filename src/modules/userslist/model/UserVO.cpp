#include "modules/userslist/model/UserVO.h"

#include "lib/texts/Resource.h"
#include "lib/utils/Utils.h"
#include "platform/widgets/LongText.h"

namespace palvant::userslist {

static constexpr int longestName = 200; // to measure and draw a much longer one would hold up the program

QString UserVO::lineOfText() const {
    const QString line = name->simplified();
    return line.isEmpty() ? text("usersList", "noName") : line;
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
    return shownPart(Utils::trim(name), longestName);
}

QString UserVO::completed(QString address) {
    const qsizetype protocol = address.indexOf("://");
    return portalAddress.isEmpty() || (protocol >= 1 && protocol <= 8) ? address : portalAddress + address;
}

} // namespace palvant::userslist
