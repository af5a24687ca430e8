#pragma once

#include <QImage>
#include <QMetaType>

#include <memory>

struct AVFrame;

namespace palvant::media {

// One picture of a video, as a camera or a decoder gave it. Copies share it; any thread may read it.
class Frame {
public:
    Frame() = default;
    explicit Frame(std::shared_ptr<const AVFrame> data) : m_data(std::move(data)) {}
    explicit Frame(const QImage &image);

    bool isNull() const { return !m_data; }
    QSize size() const;
    QImage image(QSize size = {}) const; // for the screen, scaled to that size
    const AVFrame *data() const { return m_data.get(); }

private:
    std::shared_ptr<const AVFrame> m_data;
};

} // namespace palvant::media

Q_DECLARE_METATYPE(palvant::media::Frame)
