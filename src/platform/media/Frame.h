#pragma once

#include <QImage>
#include <QMetaType>

#include <memory>

struct AVFrame;

namespace palvant::media {

// One picture of a video, as a camera or a decoder gave it. Copies share the pixels. Any thread may read
// them.
class Frame {
public:
    Frame() = default;
    explicit Frame(std::shared_ptr<const AVFrame> data) : m_data(std::move(data)) {}
    explicit Frame(const QImage &image);

    bool isNull() const { return !m_data; }
    QSize size() const;
    const AVFrame *data() const { return m_data.get(); }

    // The picture for the screen, scaled to that size.
    QImage image(QSize size = {}) const;
    void prepare(QSize size); // makes this image now, so that it is ready later

private:
    std::shared_ptr<const AVFrame> m_data;
    QImage m_image;
};

} // namespace palvant::media

Q_DECLARE_METATYPE(palvant::media::Frame)
