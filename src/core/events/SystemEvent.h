#pragma once

#include "lib/events/BasicEvent.h"

namespace palvant {

// Tells about the room as a whole. Only `MODULE_LOADED` names a module.
class SystemEvent final : public BasicEvent {
public:
    static inline const QString MAIN_VIEW_LOADED = "SystemEventMainViewLoaded";
    static inline const QString MODULE_LOADED = "SystemEventModuleLoaded";
    static inline const QString ALL_MODULES_INITIALIZED = "SystemEventAllModulesInitialized";
    static inline const QString CLEAR_ALL_MODULES = "SystemEventClearAllModules";
    static inline const QString CONNECTION_ERROR = "SystemEventConnectionError";
    static inline const QString LIMIT_NUMBER_OF_ACTIVE_USERS = "SystemEventLimitNumberOfActiveUsers";
    static inline const QString JAVA_PLUGIN_ERROR = "SystemEventJavaPluginError";
    static inline const QString SAVE_ROOM_LOGS = "SystemEventSaveRoomLogs";

    // Whether ALL_MODULES_INITIALIZED was sent in this room: for objects that are made later. The shell sets
    // this to false when the participant leaves the room.
    static inline bool isAllModulesInitialized = false;

    explicit SystemEvent(const QString &type, QString moduleName = {})
        : BasicEvent(type), m_moduleName(std::move(moduleName)) {}

    const QString &moduleName() const { return m_moduleName; }

private:
    QString m_moduleName;
};

} // namespace palvant
