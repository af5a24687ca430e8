#pragma once

#include "lib/clock/Clock.h"
#include "modules/share/model/VideoShareArea.h"

#include <QWidget>

class QScrollArea;

namespace palvant {
class ImageEX;
class Label;
namespace media {
class VideoDisplay;
}
} // namespace palvant

namespace palvant::share {

class VideoBar;

// An uploaded video, which the server plays to everybody at once. The controls only ask the server to play,
// to pause or to seek. When the server has done so, it changes the area, and this view follows the area.
class StreamVideoPlayer final : public QWidget {
    Q_OBJECT

public:
    static constexpr double MAX_SCALE = 3, MIN_SCALE = 0.2, SCALE_STEP = 0.25;

    // Plays the area's stream until the view is deleted.
    explicit StreamVideoPlayer(std::shared_ptr<VideoShareArea> area, QWidget *parent = nullptr);
    ~StreamVideoPlayer() override;

    // How large the picture is; 1 is its own size. The first three functions end what fitVideo() has begun.
    void setScale(double scale);
    void increaseScale() { setScale(m_scale + SCALE_STEP); }
    void decreaseScale() { setScale(m_scale - SCALE_STEP); }
    void fitVideo(); // from now on, the picture is as large as the view has room for
    double scale() const { return m_scale; }
    bool isFitted() const { return m_isFitted; }

    QString getName() const;    // the name by which it asks for the stream
    double currentTime() const; // in seconds
    double duration() const { return std::max<int>(m_area->duration, 0); }

signals:
    void scaleChanged(double scale);

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void setControlPlayer(bool allowed);
    void start();
    void handle(const QString &status);
    void follow(const QString &field);
    void showTime();
    void showNotice();
    void setStreamSizes(const VideoMetadata &sizes);
    void applyScale(double scale);
    void fit();

    const std::shared_ptr<VideoShareArea> m_area;
    std::shared_ptr<NetStreamExtended> m_stream;
    QScrollArea *const m_scroller;
    media::VideoDisplay *const m_picture;
    Label *const m_notice; // in place of the picture
    ImageEX *const m_soundOnly;
    VideoBar *const m_bar;
    Timer m_updateTimer{200};
    Timer m_afterDrag{500};   // after the time bar was dragged, it waits so long before it moves again
    QSize m_size;             // the video's own size
    bool m_isRenewed = false; // whether the server has already published the stream anew
    std::optional<double> m_blackSince; // set while it neither plays nor has a picture
    double m_scale = 1;
    bool m_isFitted = true;
};

} // namespace palvant::share
