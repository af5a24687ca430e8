#pragma once

#include "platform/media/Playback.h"

#include <QPointer>
#include <QWidget>

namespace palvant::media {

class Camera;

// Shows a camera or the pictures of a stream or a film, as large as its place allows. Without one it is
// transparent.
class VideoDisplay : public QWidget {
    Q_OBJECT

public:
    explicit VideoDisplay(QWidget *parent = nullptr);

    // Opens it for as long as it is shown here. Mirrored, people see themselves as they are used to.
    void attach(Camera *camera, bool isMirrored = false);
    void attach(Playback *playback);
    void detach(); // no picture stays

    const Frame &frame() const { return m_frame; } // the one that is seen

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
    QPointer<Playback> m_playback; // the same, if it is one
    std::shared_ptr<void> m_use;
    bool m_isMirrored = false;
    Frame m_frame;
};

} // namespace palvant::media
