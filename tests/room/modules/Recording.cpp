#include "room/modules/Recording.h"

#include "room/Room.h"

namespace palvant::room {

Recording::Recording(Room &room) : Module(room, "record") {
    keepSettings({{"record", "false"}});
    on("setClientStreamInfo", &Recording::setClientStreamInfo);
    on("getDuration", &Recording::getDuration);
    on("getViewingRecordInfo", &Recording::getViewingRecordInfo);
    on("startRecord", &Recording::startRecord);
    on("pauseRecord", &Recording::pauseRecord);
    on("seekRecord", &Recording::seekRecord);
    on("confirmStreamPrepared", &Recording::confirmStreamPrepared);
    m_timer.setInterval(40);
    QObject::connect(&m_timer, &QTimer::timeout, [this] { tick(); });
}

void Recording::setClientStreamInfo(Client &client, const QString &stream, bool, bool) {
    if (stream != "stream$" + client.userId)
        throw ArgumentError("the stream of this participant is not called " + stream);
}

// --- The replay

void Recording::offer(const test::Recording &recording) {
    m_recording = recording;
    m_room.roomName = m_room.portal.parameters["roomName"] = "practice$1";
    m_room.portal.parameters["userId"] = "7";
    m_room.portal.parameters["sessionId"] = "s";
    for (const auto &[method, answer] : recording.answers.asKeyValueRange()) {
        for (const char *module : {"controlPanel", "usersList", "permissions", "chat", "conference", "share",
                                   "resources", "polls"})
            m_room.answer(QString(module) + '.' + method, answer);
    }
}

RecordHeader Recording::getViewingRecordInfo(Client &) {
    return {m_recording.caption, QString::number(test::Recording::start),
            QString::number(test::Recording::start + qint64(m_recording.duration))};
}

void Recording::begin() {
    m_timer.stop();
    m_time = 0;
    m_next = 0;
}

double Recording::time() const {
    const double played = m_timer.isActive() ? m_since.elapsed() : 0;
    return std::min(m_time + played, m_recording.duration);
}

void Recording::setPlaying(bool plays) {
    m_time = time();
    m_since.start();
    if (plays)
        m_timer.start();
    else
        m_timer.stop();
}

void Recording::tick() {
    say(time());
    if (time() < m_recording.duration)
        return;
    setPlaying(false);
    call("changeSettingsParameter", {"record", "false"});
}

// All calls before the new position are sent at once. Then the client has to prepare the streams that are
// there at this position.
void Recording::seekRecord(Client &, double position, bool fromStart) {
    setPlaying(false);
    if (fromStart)
        m_next = 0;
    else if (position < m_time - 1000) // the client has a clock of its own, which may differ a little
        throw ArgumentError("the way back leads over the start");
    m_time = position;
    say(position);
    m_unprepared.clear();
    for (const auto &[name, begin] : streams().asKeyValueRange()) {
        m_unprepared += name;
        if (name.startsWith("video"))
            call("setStreamOffset", {name, int(position - begin)});
    }
    QVariantList names{""};
    for (const QString &name : m_unprepared)
        names += name;
    call("seekMethodsSent", {QVariant(names)});
    if (m_unprepared.isEmpty())
        call("finishRecordSeek");
}

QMap<QString, double> Recording::streams() const {
    QMap<QString, double> begins;
    for (const auto &[time, params] : m_recording.calls.first(m_next)) {
        const QString command = params.value(1).toString(), name = params.value(2).toString();
        if (command == "createStream")
            begins[name] = time;
        else if (command == "playStream")
            begins[name] = time - params.value(3).toDouble();
        else if (command == "closeStream")
            begins.remove(name);
    }
    return begins;
}

// The window that shows a video confirms its stream, too. So a stream can be confirmed twice.
void Recording::confirmStreamPrepared(Client &, const QString &stream) {
    if (m_unprepared.removeOne(stream) && m_unprepared.isEmpty())
        call("finishRecordSeek");
}

void Recording::say(double until) {
    for (; m_next < m_recording.calls.size() && m_recording.calls[m_next].time < until; ++m_next) {
        const auto &[time, params] = m_recording.calls[m_next];
        m_room.call(params[0].toString(), params[1].toString(), params.mid(2) + QVariantList{time});
    }
}

} // namespace palvant::room
