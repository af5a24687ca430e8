#include "room/Module.h"

#include "room/Room.h"

namespace palvant::room {

Module::Module(Room &room, const QString &name) : m_room(room), m_name(name), m_server(room) {
    on("logOnServer", &Module::logOnServer);
}

void Module::accept(const QStringList &commands) {
    for (const QString &command : commands)
        m_server.know(m_name + '.' + command, [](const Command &) { return true; });
}

void Module::keepSettings(const QMap<QString, QString> &settings) {
    m_settings = settings;
    on("getSettingsParameter", &Module::getSettingsParameter);
    on("setSettingsParameter", &Module::setSettingsParameter);
}

const QString &Module::setting(const QString &name) const {
    const auto found = m_settings.constFind(name);
    if (found == m_settings.constEnd())
        throw ArgumentError("no setting " + name);
    return *found;
}

void Module::call(const QString &command, const QVariantList &arguments) {
    m_server.call(m_name, command, arguments);
}

void Module::logOnServer(Client &, const QString &text) {
    if (text.startsWith("[MOBILE_ERROR]") || text.startsWith("[CLIENT_ERROR]"))
        m_server.complain(text);
}

QString Module::getSettingsParameter(Client &, const QString &name) {
    return setting(name);
}

void Module::setSettingsParameter(Client &, const QString &name, const QString &value) {
    setting(name);
    m_settings[name] = value;
    call("changeSettingsParameter", {name, value});
}

} // namespace palvant::room
