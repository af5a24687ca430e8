#include "room/modules/Recording.h"

namespace palvant::room {

Recording::Recording(Room &room) : Module(room, "record") {
    keepSettings({{"record", "false"}});
    on("setClientStreamInfo", &Recording::setClientStreamInfo);
}

void Recording::setClientStreamInfo(Client &client, const QString &stream, bool, bool) {
    if (stream != "stream$" + client.userId)
        throw ArgumentError("the stream of this participant is not called " + stream);
}

} // namespace palvant::room
