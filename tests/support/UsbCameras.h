#pragma once

#include "platform/media/Av.h"

#include <QTemporaryDir>

#include <sys/file.h>

extern "C" {
#include <libavutil/imgutils.h>
}

namespace palvant::test {

// The cameras that a RealProgram finds. Each device is a folder, which preloaded/CameraDriver.cpp reads.
class UsbCameras {
public:
    // It films a wall of this colour, in front of which a white bar moves. Its sizes are 320x240 and 640x480,
    // and its rates 10, 20 and 30.
    struct Camera {
        QColor wall = Qt::red;
        QString name = "Integrated Camera";
        QString format = "MJPG"; // or YUYV, NV12, GREY
    };

    UsbCameras() { qputenv("PALVANT_CAMERAS", QFile::encodeName(m_folder.path())); }

    // As a real camera does, it takes two numbers. The second device gives only data about the pictures.
    void plugIn(int number, const Camera &camera) {
        Files files{{"name", camera.name.toUtf8()}};
        add(number + 1, files);
        for (const QSize size : {QSize(640, 480), QSize(320, 240)}) {
            const int line = bytesPerLine(camera.format, size.width());
            files["modes"] += QString("%1 %2 %3 %4\n")
                                  .arg(camera.format)
                                  .arg(size.width())
                                  .arg(size.height())
                                  .arg(line)
                                  .toUtf8();
            for (int step = 0; step < kSteps; ++step)
                files[QString("%1-%2").arg(size.width()).arg(step)] =
                    bytesOf(picture(camera.wall, size, step), camera.format);
        }
        add(number, files);
    }

    void pullCable(int number) {
        for (const int device : {number, number + 1}) {
            const QTemporaryDir away;
            QDir().rename(path(device), away.filePath("device"));
        }
    }

    // "stalls": no picture comes. "hangs": no call to the driver returns. "lies": the picture is in a buffer
    // that doesn't exist. "receiver", "processor": it isn't a whole camera, but this part of a built-in one.
    void setFault(int number, const QString &fault, bool isThere) {
        QFile mark(path(number) + '/' + fault);
        isThere ? mark.open(QFile::WriteOnly) : mark.remove();
    }

    // Another program has the camera as long as the result exists. A null pointer if the camera is in use.
    std::unique_ptr<QFile> occupy(int number) const {
        auto lock = std::make_unique<QFile>(path(number) + "/name");
        const bool isFree = lock->open(QFile::ReadOnly) && flock(lock->handle(), LOCK_EX | LOCK_NB) == 0;
        return isFree ? std::move(lock) : nullptr;
    }
    bool isOff(int number) const { return occupy(number) != nullptr; }

    // How the camera was switched on last: "MJPG 320x240 20".
    QString mode(int number) const {
        QFile file(path(number) + "/mode");
        return file.open(QFile::ReadOnly) ? file.readAll() : QString();
    }

private:
    using Files = QMap<QString, QByteArray>;

    static constexpr int kSteps = 8;
    static constexpr int kLineStep = 256; // some cameras fill up each line to such a round number of bytes

    QString path(int number) const { return m_folder.filePath("video" + QString::number(number)); }

    // The device appears with all its files at once.
    void add(int number, const Files &files) {
        const QTemporaryDir prepared;
        for (const auto &[name, bytes] : files.asKeyValueRange()) {
            QFile file(prepared.filePath(name));
            file.open(QFile::WriteOnly);
            file.write(bytes);
        }
        QDir().rename(prepared.path(), path(number));
    }

    static QImage picture(const QColor &wall, QSize size, int step) {
        QImage image(size, QImage::Format_RGB32);
        image.fill(wall);
        const int width = size.width() / kSteps;
        QPainter(&image).fillRect(step * width, 0, width, size.height() / 2, Qt::white);
        return image;
    }

    static AVPixelFormat pixelsOf(const QString &format) {
        return format == "YUYV" ? AV_PIX_FMT_YUYV422 : format == "NV12" ? AV_PIX_FMT_NV12 : AV_PIX_FMT_GRAY8;
    }

    static int bytesPerLine(const QString &format, int width) {
        return format == "MJPG" ? 0 : FFALIGN(av_image_get_linesize(pixelsOf(format), width, 0), kLineStep);
    }

    static QByteArray bytesOf(const QImage &image, const QString &format) {
        QByteArray bytes;
        if (format == "MJPG") {
            QBuffer file(&bytes);
            image.save(&file, "JPEG");
            return bytes;
        }
        const AVPixelFormat pixels = pixelsOf(format);
        const int width = image.width(), height = image.height();
        bytes.fill(0, av_image_get_buffer_size(pixels, width, height, kLineStep));
        uint8_t *planes[4];
        int lines[4];
        av_image_fill_arrays(planes, lines, reinterpret_cast<uint8_t *>(bytes.data()), pixels, width, height,
                             kLineStep);
        const media::Scaler scaler(sws_getContext(width, height, AV_PIX_FMT_RGB32, width, height, pixels,
                                                  SWS_POINT, nullptr, nullptr, nullptr));
        const uint8_t *from[4]{image.constBits()};
        const int fromLines[4]{int(image.bytesPerLine())};
        sws_scale(scaler.get(), from, fromLines, 0, height, planes, lines);
        return bytes;
    }

    const QTemporaryDir m_folder;
};

} // namespace palvant::test
