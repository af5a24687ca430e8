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

// Opens the connection to the room: finds an address that answers, then signs in. A guest has to type the
// event password if the room asks for it. If the connection fails, the participant is told so once, and can
// try again. The open connection counts as this module's first data.
class AuthorizationController final : public Controller<AuthorizationModel> {
    Q_OBJECT

public:
    AuthorizationController();

    void getData() override;
    bool waitsForParticipant() const override { return model()->canConnect; }
    void leaveRoom() override;

    // Whether the notice is about the connection that the last sign-in has opened. Returns false if the
    // participant has left that room.
    bool isOfThisRoom(const ConnectionEvent &event) const;

signals:
    // The room asks a guest for the event password.
    void signInOpened();
    // The connection is open.
    void signInClosed();
    // The participant has read why there is no connection, and goes back to the start: to try the same room
    // again, or to choose another one.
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
