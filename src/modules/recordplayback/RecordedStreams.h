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
    double recordTime = 0;      // the time in the recording when it last steered the stream
    bool wasPaused = true;      // whether the stream was paused or not yet started at recordTime
    double recordStartTime = 0; // when it last began to play, by the program's clock

    double place(double now) const { return wasPaused ? startTime : now - recordTime + startTime; }
};

// Plays the streams of a recording from its files, in all views that want to show them.
class RecordedStreams final : public QObject {
    Q_OBJECT

public:
    // The function returns the current time in the recording.
    explicit RecordedStreams(std::function<double()> now);

    const QHash<QString, StreamObject> &all() const { return m_streams; }
    void clear();

    // The folder with the recording's files.
    QString folder;
    // The full path of a file. Empty if there is no such file, or if it lies outside of the folder.
    QString pathOf(const QString &fileName) const;

    // The recorded calls.
    void create(const QString &name, const QString &fileName, double startTime);
    void play(const QString &name, double startTime, double recordTime);
    void pause(const QString &name, double recordTime);
    void seek(const QString &name, double startTime, double recordTime);
    void close(const QString &name);

    // Pauses all streams, or lets them play from the current time of the recording. While the recording is on
    // its way to another time (isSought), they don't follow it.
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
