#pragma once

#include "core/modules/BasicController.h"
#include "modules/authorization/AuthorizationModel.h"

namespace palvant::rtmp {
class Connection;
}

namespace palvant::authorization {

class AuthError;
class AuthorizationSettingsEvent;
class LoginEvent;

// Opens the connection to the room, which is its first data: finds the address that answers, then signs in,
// for a guest with the event password if the room asks for it. When that fails the participant is told so,
// once, and may begin anew.
class AuthorizationController final : public Controller<AuthorizationModel> {
    Q_OBJECT

public:
    AuthorizationController();

    void getData() override;
    bool waitsForParticipant() const override { return model()->canConnect; }
    void leaveRoom() override;

    // Whether the notice is about the connection that the last sign-in has opened, for the room that the
    // participant has not left since.
    bool isOfThisRoom(const ConnectionEvent &event) const;

signals:
    // The room asks a guest for the event password.
    void signInOpened();
    // The connection stands.
    void signInClosed();
    // The participant has read why there is none, and tries again: to come into the same room, or else into
    // another one.
    void backToStart(bool sameRoom);

private:
    void connectionChecked(const QString &address);
    void catchLoginEvent(const LoginEvent &event);
    void connectionSuccess(const ConnectionEvent &event) override;
    void connectionFailed(const ConnectionEvent &event);
    void systemNotAvailable();

    void authError(bool toLogin, const QString &code, const FurtherArguments &arguments);
    void showAuthError(const AuthError &event);
    void showMessage(const QString &code, const QStringList &values, bool sameRoom);
    void restartAuthorization(bool sameRoom);

    void getSettingsParameter(const QString &name);
    void setSettingsParameter(const AuthorizationSettingsEvent &event);
    void changeSettingsParameter(const QString &name, const QString &value);

    QPointer<rtmp::Connection> m_connection;
};

} // namespace palvant::authorization
