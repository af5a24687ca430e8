#pragma once

#include <QImage>
#include <QObject>

#include <memory>

namespace palvant::media {

// A picture that comes as files: first the whole picture, then the parts that have changed. The files are
// decoded one after the other, in another thread.
class TiledPicture final : public QObject {
    Q_OBJECT

public:
    static constexpr int LONGEST_SIDE = 32767;

    TiledPicture();
    ~TiledPicture() override;

    // Null until a whole picture has come. Parts are painted into this image. Don't keep a copy of it: then
    // the next part would have to copy the whole picture.
    const QImage &image() const { return m_image; }

    // Replaces all files that still wait to be decoded.
    void setWhole(const QByteArray &file);
    void setPart(const QByteArray &file, const QPoint &at);
    void clear();

signals:
    void changed(const QRect &area);
    void wholeFailed(); // the file can't be shown

private:
    class Decoder;

    void place(const QImage &image, const std::optional<QPoint> &at);

    QImage m_image;
    std::unique_ptr<Decoder> m_decoder;
};

} // namespace palvant::media
