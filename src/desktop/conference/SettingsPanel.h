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

// The buttons of one place in the conference. The buttons for sound, picture and the pin change only what
// this participant sees and hears. The other buttons change the room.
class SettingsPanel final : public QWidget {
    Q_OBJECT

public:
    explicit SettingsPanel(QWidget *parent);

    void setWindow(const std::shared_ptr<conference::TranslationVO> &window);
    // Puts the panel at the top of a place of this size.
    void placeIn(const QSize &room);
    bool isOpen() const; // whether one of the panel's menus is open
    // Opens the dialog in which a host chooses who broadcasts here. Does nothing if the participant may not
    // choose.
    void showUsers();

signals:
    void changed(); // the pin has changed, or a menu has closed

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void setTexts();
    void showButtons();
    void followUser();
    bool mayChoose() const;
    QMenu *createVolumeMenu();
    void openRendererMenu();

    std::shared_ptr<conference::TranslationVO> m_window;
    std::shared_ptr<userslist::UserVO> m_user; // null in a free place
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
