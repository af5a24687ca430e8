#pragma once

#include "platform/media/Playback.h"

#include <QPointer>
#include <QWidget>

namespace palvant::media {

class Camera;

// Shows the picture of a camera, a stream or a film, as large as possible. Without a picture it is
// transparent.
class VideoDisplay : public QWidget {
    Q_OBJECT

public:
    explicit VideoDisplay(QWidget *parent = nullptr);

    // The camera is open as long as it is shown here. Participants are used to seeing themselves mirrored.
    void attach(Camera *camera, bool isMirrored = false);
    void attach(Playback *playback);
    void detach(); // also removes the picture

    const Frame &frame() const { return m_frame; } // the picture that is shown

signals:
    void frameSizeChanged(QSize size); // empty: there is no picture now

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void hideEvent(QHideEvent *event) override;

private:
    void showFrame(const Frame &frame);
    QSize inside() const;
    void cover();

    QPointer<QObject> m_source;
    QPointer<Playback> m_playback; // the same object, unless the source is a camera
    std::shared_ptr<void> m_use;
    bool m_isMirrored = false;
    Frame m_frame;
};

} // namespace palvant::media
