#pragma once

#include "mobile/MobileSettings.h"
#include "shell/LaunchLink.h"
#include "shell/StartWatch.h"

#include <QPointer>

namespace palvant {

class AlertEX;
class ConnectionEvent;
class Navigator;

namespace mobile {

// Opens the views of the phone client one after another: from the LoginView into the room, and back to the
// LoginView when the room is left.
class MobileManager final : public QObject {
    Q_OBJECT

public:
    explicit MobileManager(Navigator *navigator);
    ~MobileManager() override;

    // Throws if there is no manager.
    static MobileManager &instance();

    Navigator *navigator() const { return m_navigator; }
    MobileSettings settings;
    // The room that the participant has asked for last.
    shell::LaunchLink room;
    // Whether the next LoginView connects without a press of its button.
    bool autoConnect = false;
    // Whether the soft keyboard is open.
    bool usingKeyboard() const { return m_usingKeyboard; }

    // Asks the system for the camera and the microphone, and then enters the room, also if they were refused.
    void load(const QVariantMap &parameters);
    // Uses the camera that the participant chose last. If it isn't there any more, stores another one.
    void cameraPermissionGranted();
    // "front", "back" or the name of a camera. Empty if there is no camera.
    QString chosenCamera() const;

    // Asks the participant whether to leave the room or to close the program.
    void exit();
    // Leaves the room because the participant wants to, and opens a new LoginView.
    void leaveRoom();
    // Clears all that is left of the room, and opens a new LoginView. With autoConnect, that view connects
    // again at once if it has a code.
    void reconnect(bool autoConnect = false);
    void backHandler();
    void showSettings();

private:
    void devicesChanged();
    void openProfile();
    void closeProfile();
    void openSignIn();
    void closeSignIn();
    void refused(bool sameRoom);
    void allModulesInitialized();
    void connectionClosed(const ConnectionEvent &event);

    Navigator *const m_navigator;
    shell::StartWatch m_startWatch;
    // The start parameters of the room that the participant is in or is entering. A null pointer after the
    // room was left: a late answer to a question about the camera or microphone then has no effect.
    std::shared_ptr<const QVariantMap> m_parameters;
    QPointer<AlertEX> m_leaveDialog;
    bool m_usingKeyboard = false;
};

} // namespace mobile

} // namespace palvant
