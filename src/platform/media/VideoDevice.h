#pragma once

#include "platform/media/Frame.h"

#include <QList>

namespace palvant::media {

// A camera, read through Linux's interface for video devices (V4L2). A faulty camera can hold up each of
// these functions for good, so call them only in an Errand: all but paths(). Faults are thrown as
// std::system_error.
//
// Qt Multimedia isn't used: it opens and closes cameras in the thread of the window, where it sometimes waits
// forever, and it doesn't tell when a camera is busy or has gone.
class VideoDevice {
public:
    static constexpr const char *FOLDER = "/dev"; // it changes when a camera comes or goes

    struct Entry {
        QByteArray path;
        QString name;

        bool operator==(const Entry &) const = default;
    };
    static QList<QByteArray> paths();                             // of all video devices, by number
    static std::optional<Entry> cameraAt(const QByteArray &path); // null if the device isn't a camera

    // Switches the camera on, in the mode that comes closest to this size and rate.
    VideoDevice(const QByteArray &path, QSize size, int frameRate);
    ~VideoDevice(); // switches it off

    // Waits a moment for the next picture. The frame is null if no picture has come, or a damaged one.
    Frame read();

private:
    class File;
    class Decoder;
    struct Buffer {
        std::shared_ptr<const uint8_t> bytes;
        quint32 size;
    };

    void setMode(QSize size, int frameRate);
    void mapBuffers();

    const std::unique_ptr<File> m_file;
    std::unique_ptr<Decoder> m_decoder;
    std::vector<Buffer> m_buffers; // the camera writes its pictures into these
};

} // namespace palvant::media
