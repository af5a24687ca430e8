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

// The switch of the room's recording. Or the server replays one, in place of a room.
class Recording : public Module {
public:
    explicit Recording(Room &room);

    // For whoever comes, it begins anew, and stands.
    void offer(const test::Recording &recording);
    void begin();
    double time() const; // where it is, in milliseconds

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
    QMap<QString, double> streams() const; // of this time, and when each began

    test::Recording m_recording;
    qsizetype m_next = 0; // call
    double m_time = 0;
    QElapsedTimer m_since;
    QTimer m_timer;
    QStringList m_unprepared;
};

} // namespace palvant::room
