#pragma once

#include "room/Module.h"
#include "support/Recording.h"

#include <QElapsedTimer>
#include <QTimer>

namespace palvant::room {

struct RecordHeader {
    QString caption, start, end;
    auto fields() { return std::tie(caption, start, end); }
};

// Switches the recording of the room on and off. Or it replays a recording in place of the room.
class Recording : public Module {
public:
    explicit Recording(Room &room);

    // offer() replaces the room by a recording. begin() goes back to its beginning and pauses it, each time a
    // client comes in.
    void offer(const test::Recording &recording);
    void begin();
    double time() const; // the position in the recording, in milliseconds

private:
    void setClientStreamInfo(Client &client, const QString &stream, bool audio, bool video);

    double getDuration(Client &) { return m_recording.duration; }
    RecordHeader getViewingRecordInfo(Client &client);
    void startRecord(Client &) { setPlaying(true); }
    void pauseRecord(Client &) { setPlaying(false); }
    void seekRecord(Client &client, double position, bool fromStart);
    void confirmStreamPrepared(Client &client, const QString &stream);
    void setPlaying(bool plays);
    void tick();
    void say(double until);
    QMap<QString, double> streams() const; // the streams at the present position, and when each of them began

    test::Recording m_recording;
    qsizetype m_next = 0; // the index of the call that is sent next
    double m_time = 0;
    QElapsedTimer m_since;
    QTimer m_timer;
    QStringList m_unprepared;
};

} // namespace palvant::room
