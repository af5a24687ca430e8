#include "modules/authorization/AuthorizationModel.h"

#include "core/PlayerType.h"
#include "lib/log/Errors.h"
#include "lib/utils/URL.h"

namespace palvant::authorization {

void AuthorizationModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    userId = param("userId");
    sessionId = param("sessionId");
    anonym = param("anonym") == "true";
    reqPass = param("reqPass") == "true";
    needLogin = userId->isEmpty() || sessionId->isEmpty();
    roomName = param("roomName");
    if (PlayerType::isDesktopReplay())
        return;

    if (param("serverAddress").isEmpty())
        throw Error("No serverAddress was found in the start parameters");
    URL server(param("serverAddress"));
    context = server.path();
    QStringList addresses{server.toString()};
    const QString others = param("connections");
    for (const QString &other : others.isEmpty() ? QStringList() : others.split(',')) {
        server.setProtocol(other.section(':', 0, 0));
        server.setPort(other.section(':', 1));
        addresses.append(server.toString());
    }
    connectionsArray = addresses;
}

void AuthorizationModel::clearModel() {
    BasicModel::clearModel();
    canConnect = false;
    connectionsArray = QStringList();
    for (Field<QString> *text : {&connectionURL, &roomName, &context, &userId, &sessionId})
        *text = QString();
    for (Field<bool> *flag : {&anonym, &reqPass, &needLogin})
        *flag = false;
}

ConnectionInfo AuthorizationModel::getConnectionInfo() const {
    const URL url(connectionURL);
    return {url.host(), url.protocol(), url.port(), context, roomName};
}

} // namespace palvant::authorization
