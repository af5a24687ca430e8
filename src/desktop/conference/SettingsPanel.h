#pragma once

#include <QPointer>
#include <QWidget>

class QHBoxLayout;
class QMenu;

namespace palvant {
class ButtonWithIcon;
class ToggleButtonWithIcon;
class ValueSlider;
} // namespace palvant

namespace palvant::conference {
class TranslationVO;
}

namespace palvant::userslist {
class UserVO;
}

namespace palvant::desktop {

// What can be done with one place of the conference. Sound, picture and the pin
// are this participant's own affair; the rest is the room's.
class SettingsPanel final : public QWidget {
    Q_OBJECT

public:
    explicit SettingsPanel(QWidget *parent);

    void setWindow(const std::shared_ptr<conference::TranslationVO> &window);
    // At the top of the place.
    void placeIn(const QSize &room);
    bool isOpen() const; // one of its menus is
    // Has a host choose who broadcasts here, if that is up to hosts.
    void showUsers();

signals:
    void changed(); // the pin, or a menu has closed

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void setTexts();
    void update();
    void followUser();
    bool mayChoose() const;
    QMenu *createVolumeMenu();
    void openRendererMenu();

    std::shared_ptr<conference::TranslationVO> m_window;
    std::shared_ptr<userslist::UserVO> m_user; // none for a free place
    bool m_conferencePublish = false;

    ToggleButtonWithIcon *const m_audioBroadcastButton;
    ToggleButtonWithIcon *const m_videoBroadcastButton;
    ButtonWithIcon *const m_volumeButton;
    ValueSlider *const m_volumeSlider;
    QMenu *const m_volumeMenu;
    QWidget *const m_actionsGroup;
    ButtonWithIcon *const m_actions;
    ToggleButtonWithIcon *const m_pinButton;
    ToggleButtonWithIcon *const m_moveUpButton;
    ButtonWithIcon *const m_closeOTButton;
    QPointer<QMenu> m_rendererMenu;
    QHBoxLayout *const m_row;
};

} // namespace palvant::desktop
