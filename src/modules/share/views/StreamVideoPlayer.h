#pragma once

#include "lib/clock/Clock.h"
#include "modules/share/model/VideoShareArea.h"

#include <QWidget>

class QScrollArea;

namespace palvant {
class ImageEX;
namespace media {
class VideoDisplay;
}
} // namespace palvant

namespace palvant::share {

class VideoBar;

// An uploaded video, which the server plays to everybody at once. Play, pause and seek are requests to the
// room; what the server says then changes the area, and this follows.
class StreamVideoPlayer final : public QWidget {
    Q_OBJECT

public:
    static constexpr double MAX_SCALE = 3, MIN_SCALE = 0.2, SCALE_STEP = 0.25;

    // Plays the area's stream for as long as it exists.
    explicit StreamVideoPlayer(std::shared_ptr<VideoShareArea> area, QWidget *parent = nullptr);
    ~StreamVideoPlayer() override;

    // The picture's size, as a share of its own. Each of the first three ends the fitting.
    void setScale(double scale);
    void increaseScale() { setScale(m_scale + SCALE_STEP); }
    void decreaseScale() { setScale(m_scale - SCALE_STEP); }
    void fitVideo(); // into the room that there is, from now on
    double scale() const { return m_scale; }
    bool isFitted() const { return m_isFitted; }

    QString getName() const;    // of the stream that it asks for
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
    void setStreamSizes(const VideoMetadata &sizes);
    void applyScale(double scale);
    void fit();

    const std::shared_ptr<VideoShareArea> m_area;
    std::shared_ptr<NetStreamExtended> m_stream;
    QScrollArea *const m_scroller;
    media::VideoDisplay *const m_picture;
    ImageEX *const m_soundOnly;
    VideoBar *const m_bar;
    Timer m_updateTimer{200};
    Timer m_afterDrag{500};   // then the time goes on
    QSize m_size;             // of the video itself
    bool m_isRenewed = false; // it has begun anew since it is here
    double m_scale = 1;
    bool m_isFitted = true;
};

} // namespace palvant::share
