#pragma once

#include <QVariantMap>

namespace palvant {

class BasicModule;

namespace rtmp {
class Connection;
}

// What the program's parts ask each other to do. Each module adds its own group, in its own folder.
namespace PVAPI {

// See ModulesConfig.
void initModules(const QStringList &names = {}, const QVariantMap &params = {});
void loadData();
void reloadModules();
void clearData();
void rewindModules();
BasicModule *getModuleByName(const QString &name);

// A line in the server's log, with "{0}", "{1}" and so on for the values.
void logOnServer(const QString &text, const QVariantList &values = {});
// The last lines of the web client's log; without a count, all.
QString getLogString(int lines = -1);

rtmp::Connection *getNetConnection();
// The channel's connection from now on; nullptr for none.
void setNetConnection(rtmp::Connection *connection);

} // namespace PVAPI

} // namespace palvant
