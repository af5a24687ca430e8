#pragma once

#include "core/streams/NetStreamExtended.h"

namespace palvant {
class NetStreamEvent;
}

namespace palvant::recordplayback {

// One stream of a recording. Times are in milliseconds.
struct StreamObject {
    QString fileName;           // in the recording's folder
    double startTime = 0;       // the place in the file at recordTime
    double recordTime = 0;      // in the recording
    bool wasPaused = true;      // in the recording, where it also begins so
    double recordStartTime = 0; // on the clock, when it was last played

    double place(double now) const { return wasPaused ? startTime : now - recordTime + startTime; }
};

// Plays the media of a recording from its files, wherever a view waits for them.
class RecordedStreams final : public QObject {
    Q_OBJECT

public:
    // The time of the recording.
    explicit RecordedStreams(std::function<double()> now);

    const QHash<QString, StreamObject> &all() const { return m_streams; }
    void clear();

    // Where the recording's files are.
    QString folder;
    // The full path of a file in there; empty when there is none, or it is elsewhere.
    QString pathOf(const QString &fileName) const;

    // What the recording says.
    void create(const QString &name, const QString &fileName, double startTime);
    void play(const QString &name, double startTime, double recordTime);
    void pause(const QString &name, double recordTime);
    void seek(const QString &name, double startTime, double recordTime);
    void close(const QString &name);

    // All of them stand, or go on from where the recording is. While the recording is on its way to another
    // time, they wait.
    void setPlaying(bool plays);
    void setSought(bool isSought);

private:
    void wanted(const NetStreamEvent &event);
    void playingChanged(const NetStreamEvent &event);
    void open(NetStreamExtended &view, const StreamObject &stream) const;
    void steer(NetStreamExtended &view, const StreamObject &stream) const;
    void steer(const QString &name);
    QList<NetStreamExtended *> viewsOf(const QString &name) const;

    const std::function<double()> m_now;
    QHash<QString, StreamObject> m_streams;
    QList<QPointer<NetStreamExtended>> m_views;
    bool m_plays = false;
    bool m_isSought = false;
};

} // namespace palvant::recordplayback
