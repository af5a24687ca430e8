#include "room/Streams.h"

#include "platform/rtmp/Peer.h"

namespace palvant::room {

namespace {

using rtmp::Message;
using rtmp::MessageType;

// The first byte holds the type of the frame and the codec. With H.264 and AAC, a second byte of 0 means that
// the message holds the settings for the decoder.
bool isHeader(const Message &message) {
    if (message.body.size() < 2 || message.body.at(1) != 0)
        return false;
    const int first = quint8(message.body.at(0));
    return message.type == MessageType::Video ? (first & 0x0f) == 7 : first >> 4 == 10;
}

bool isKeyFrame(const Message &message) {
    return !message.body.isEmpty() && quint8(message.body.at(0)) >> 4 == 1;
}

} // namespace

void Streams::serve(rtmp::Peer *peer) {
    connect(peer, &rtmp::Peer::published, this, &Streams::publish);
    connect(peer, &rtmp::Peer::played, this, &Streams::play);
}

QStringList Streams::published() const {
    QStringList names;
    for (const auto &[name, live] : m_live.asKeyValueRange()) {
        if (live.source)
            names.append(name);
    }
    names.sort();
    return names;
}

std::size_t Streams::players(const QString &name) const {
    return std::size_t(std::ranges::count(m_live.value(name).players, false, &Player::isPaused));
}

// The name may begin with the type of a file, as in "mp4:name". That isn't part of the stream's name.
Streams::Live &Streams::live(const rtmp::PeerStream &stream) {
    return m_live[stream.name().section(':', -1)];
}

void Streams::begin(const QString &name) {
    Live &live = m_live[name];
    live.headers.clear();
    for (const Player &player : live.players)
        player.stream->report("NetStream.Play.PublishNotify", name);
}

void Streams::publish(rtmp::PeerStream *stream) {
    const QString name = stream->name();
    Live &live = m_live[name];
    if (live.source || isFull) {
        stream->report("NetStream.Publish.BadName", name + " is taken", {{"level", "error"}});
        return;
    }
    live.source = stream;
    connect(stream, &rtmp::PeerStream::received, this,
            [this, name](const Message &message) { relay(m_live[name], message); });
    connect(stream, &rtmp::PeerStream::dataReceived, this,
            [this, name](const QString &data, const QVariantList &values, quint32 time) {
                for (const Player &player : m_live[name].players)
                    player.stream->sendData(data, values, time);
            });
    connect(stream, &rtmp::PeerStream::closed, this, [this, stream] { end(stream); });
    stream->report("NetStream.Publish.Start", name);
    begin(name);
    emit changed();
}

void Streams::cut(const QString &name) {
    rtmp::PeerStream *source = m_live[name].source;
    source->report("NetStream.Unpublish.Success", name);
    end(source);
}

void Streams::play(rtmp::PeerStream *stream) {
    const QString name = stream->name();
    Live &live = this->live(*stream);
    live.players.push_back({stream});
    m_plays += name;
    connect(stream, &rtmp::PeerStream::closed, this, [this, stream] { end(stream); });
    connect(stream, &rtmp::PeerStream::paused, this,
            [this, stream](bool isPaused) { pause(stream, isPaused); });
    stream->report("NetStream.Play.Reset", name);
    stream->report("NetStream.Play.Start", name);
    sendHeaders(live, stream);
}

void Streams::sendHeaders(const Live &live, rtmp::PeerStream *stream) {
    for (const Message &header : live.headers)
        stream->send(header.type, header.time, header.body);
}

void Streams::pause(rtmp::PeerStream *stream, bool isPaused) {
    Live &live = this->live(*stream);
    const auto player = std::ranges::find(live.players, stream, &Player::stream);
    if (player == live.players.end())
        return;
    *player = {.stream = stream, .isPaused = isPaused};
    if (!isPaused)
        sendHeaders(live, stream);
}

void Streams::end(rtmp::PeerStream *stream) {
    stream->disconnect(this);
    Live &live = this->live(*stream);
    std::erase_if(live.players, [&](const Player &player) { return player.stream == stream; });
    if (live.source != stream)
        return;
    live.source = nullptr;
    for (Player &player : live.players) {
        player.seesVideo = false;
        player.stream->report("NetStream.Play.UnpublishNotify", stream->name());
    }
    emit changed();
}

void Streams::relay(Live &live, const Message &message) {
    const bool header = isHeader(message);
    if (header)
        live.headers.push_back(message);
    for (Player &player : live.players) {
        if (player.isPaused)
            continue;
        if (message.type == MessageType::Video && !header && !player.seesVideo) {
            if (!isKeyFrame(message))
                continue;
            player.seesVideo = true;
        }
        player.stream->send(message.type, message.time, message.body);
    }
}

} // namespace palvant::room
