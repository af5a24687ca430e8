#pragma once

#include "platform/media/VideoDisplay.h"
#include "platform/rtmp/Message.h"
#include "support/Patience.h"

#include <QFile>
#include <QProcess>

namespace palvant::test {

inline bool run(const QString &program, const QString &arguments) {
    QProcess process;
    process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    process.start(program, arguments.split(' ', Qt::SkipEmptyParts));
    return process.waitForFinished(patience) && process.exitCode() == 0;
}

inline QByteArray contentOf(const QString &path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
}

// Lets ffmpeg write an FLV file, and returns the messages in it. They are the same as on the line to a
// server.
inline QList<rtmp::Message> makeFilm(const QString &path, const QString &arguments) {
    if (!run("ffmpeg", "-v error -y " + arguments + " -f flv " + path))
        return {};
    const QByteArray bytes = contentOf(path);
    QList<rtmp::Message> messages;
    for (qsizetype at = 9 + 4; at + 11 < bytes.size();) {
        const auto *head = reinterpret_cast<const uchar *>(bytes.constData()) + at;
        const qsizetype size = head[1] << 16 | head[2] << 8 | head[3];
        messages.append({rtmp::MessageType(head[0]), quint32(head[4] << 16 | head[5] << 8 | head[6]),
                         bytes.mid(at + 11, size)});
        at += 11 + size + 4;
    }
    return messages;
}

// The arguments of ffmpeg for a film whose pictures grow brighter for 20 seconds.
inline QString fadingFilm(int seconds) {
    return QString("-f lavfi -i color=white:size=320x240:rate=25:duration=%1,format=yuv420p,fade=d=20 "
                   "-f lavfi -i sine=440:duration=%1 -c:v libx264 -g 25 -c:a aac ")
        .arg(seconds);
}

// The time of the picture that the view shows, in seconds, found by its brightness.
inline double timeSeen(const QWidget &view) {
    const media::Frame &frame = view.findChild<media::VideoDisplay *>()->frame();
    return frame.isNull() ? -1 : qGray(frame.image().pixel(100, 80)) * 20 / 255.;
}

} // namespace palvant::test
