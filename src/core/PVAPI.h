#pragma once

#include <QVariantMap>

namespace palvant {

class BasicModule;

namespace rtmp {
class Connection;
}

// Functions that do things for other parts of the program. Each module adds its own functions here, in its
// own folder.
namespace PVAPI {

// These call the functions of ModulesConfig.
void initModules(const QStringList &names = {}, const QVariantMap &params = {});
void loadData();
void reloadModules();
void clearData();
void rewindModules();
BasicModule *getModuleByName(const QString &name);

// Writes a line into the server's log. "{0}", "{1}" and so on in the text stand for the values.
void logOnServer(const QString &text, const QVariantList &values = {});
// The last lines of the desktop client's log, or all lines if no number is given.
QString getLogString(int lines = -1);

rtmp::Connection *getNetConnection();
// Sets the connection that all calls use from now on. nullptr: there is none.
void setNetConnection(rtmp::Connection *connection);

} // namespace PVAPI

} // namespace palvant
