#pragma once

#include "lib/clock/Clock.h"

#include <QPixmap>
#include <QWidget>

namespace palvant::media {
class VideoDisplay;
}

namespace palvant::conference {
class ConferenceModel;
class TranslationVO;
} // namespace palvant::conference

namespace palvant::userslist {
class UserVO;
}

namespace palvant::conference {

// Plays the participant who broadcasts in one place. It shows their video, or their portrait if there is no
// video, and their name. It goes on playing while it is hidden, until it is deleted.
class SimpleBroadcastingRenderer final : public QWidget {
    Q_OBJECT

public:
    SimpleBroadcastingRenderer(const std::shared_ptr<TranslationVO> &data, QWidget *parent);
    ~SimpleBroadcastingRenderer() override;

    const std::shared_ptr<TranslationVO> &data() const { return m_data; }
    void setData(const std::shared_ptr<TranslationVO> &data);

protected:
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    class Caption;

    void dataChanged(const QString &field);
    void followUser();
    void userChanged(const QString &field);
    void loadPortrait();
    void showState();

    void startVideo();
    void awaitVideo();
    void clearVideo();
    void attachOwnCamera();
    void tick();
    bool isOwn() const;
    bool isHeard() const;
    bool showsVideo() const;

    ConferenceModel &m_model;
    std::shared_ptr<TranslationVO> m_data;
    std::shared_ptr<userslist::UserVO> m_user; // null in a free place
    QPixmap m_portrait;
    Timer m_timer{200};     // runs while a stream is played
    Timer m_patience{1000}; // for the first picture of somebody who was only heard before
    double m_before = 0;    // how many bytes of video had come by then

    media::VideoDisplay *const videoDisplay;
    Caption *const m_caption;
};

} // namespace palvant::conference
