#pragma once

#include "core/connection/NetConnectionManager.h"
#include "core/events/PreloaderEvent.h"
#include "core/modules/MainModule.h"

namespace palvant {

class SystemEvent;

// Starts a room: it switches the modules on, and then lets them load their first data, one after the other.
class ModulesConfig final : public QObject, public ServerLog {
    Q_OBJECT

public:
    // The modules, in the order in which they load. Authorization must be the first one, since it opens the
    // connection.
    explicit ModulesConfig(QList<BasicModule *> modules);
    ~ModulesConfig() override;

    static ModulesConfig &instance();
    // The name of the module that loads now. After all modules have loaded, it is the name of the last one.
    static const QString &currentLoadingModule() { return s_currentLoadingModule; }

    // Starts the modules with these names, or all modules if no names are given, and switches the others off.
    // Throws if a start parameter is missing without which a module can't work. Then all modules are off.
    void initModules(const QStringList &names = {}, const QVariantMap &params = {});
    // Starts the same modules again, with the same parameters.
    void reloadModules();
    // The second part of a start: tells that the main view is there, and lets the next module load.
    void loadData();
    // Switches the modules off. Those that haven't loaded yet won't load any more.
    void clearData();
    // Calls clearData() and reloadModules(), because somebody goes back in a recording. isRewinding() is true
    // while the modules are cleared, so that they can keep what is needed afterwards.
    void rewind();
    static bool isRewinding() { return s_isRewinding; }

    // The main module, or one of the modules that are on. A null pointer if there is no such module.
    BasicModule *getModuleByName(const QString &name);

    bool isInitialized(const QString &module) const override;
    void logOnServer(const QString &module, const QString &message, const QVariantList &values = {}) override;

signals:
    // Emitted each time a module has loaded.
    void preloaderUpdate(const palvant::PreloaderEvent &event);

private:
    void moduleLoaded(const SystemEvent &event);
    void loadNextModule();

    static inline QString s_currentLoadingModule;
    static inline bool s_isRewinding = false;

    const QList<BasicModule *> m_modulesList;
    MainModule m_main;
    QStringList m_names;
    QVariantMap m_params;
    QList<BasicModule *> m_running;
    QList<BasicModule *> m_queue;
    int m_loadedCount = 0;
    bool m_isLoading = false;
};

} // namespace palvant
