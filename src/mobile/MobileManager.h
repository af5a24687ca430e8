#pragma once

#include "mobile/MobileSettings.h"
#include "shell/StartWatch.h"

#include <QPointer>

namespace palvant {

class AlertEX;
class ConnectionEvent;
class Navigator;

namespace mobile {

class SettingsView;

// Leads through the phone's views: from the code entry into the room, and from wherever the participant is
// back to it.
class MobileManager final : public QObject {
    Q_OBJECT

public:
    explicit MobileManager(Navigator *navigator);
    ~MobileManager() override;

    // Throws while there is none.
    static MobileManager &instance();

    Navigator *navigator() const { return m_navigator; }
    MobileSettings settings;
    // The next login view connects by itself.
    bool autoConnect = false;
    // The soft keyboard is shown.
    bool usingKeyboard() const { return m_usingKeyboard; }

    // Asks for camera and microphone, and starts the room, whatever the answers.
    void load(const QVariantMap &parameters);
    // Takes the camera that is stored, or a new choice where that one is no longer there.
    void cameraPermissionGranted();
    // "front", "back" or a name; empty without any camera.
    QString chosenCamera() const;

    // Asks whether to leave.
    void exit();
    // Leaves, for the code entry.
    void disconnect();
    // The same after an end that was not the participant's: ends all that is left of the room, at once, and
    // opens a new login view. That connects by itself if it is told to and has a code.
    void reconnect(bool autoConnect = false);
    void backHandler();
    void showSettings();

private:
    void openProfile();
    void closeProfile();
    void openSignIn();
    void closeSignIn();
    void allModulesInitialized();
    void connectionClosed(const ConnectionEvent &event);

    Navigator *const m_navigator;
    shell::StartWatch m_startWatch;
    // Of the room that the participant is in, or on the way to. None after it has been left: what was asked
    // for it then starts nothing.
    std::shared_ptr<const QVariantMap> m_parameters;
    QPointer<AlertEX> m_leaveDialog;
    QPointer<SettingsView> m_settingsView;
    bool m_usingKeyboard = false;
};

} // namespace mobile

} // namespace palvant
