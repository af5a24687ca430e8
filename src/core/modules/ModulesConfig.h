#pragma once

#include "core/connection/NetConnectionManager.h"
#include "core/events/PreloaderEvent.h"
#include "core/modules/MainModule.h"

namespace palvant {

class SystemEvent;

// Turns a list of module names and the start parameters into a running room: switches the modules on, then
// has them load their first data, one at a time.
class ModulesConfig final : public QObject, public ServerLog {
    Q_OBJECT

public:
    // The modules in the order in which they load. Authorization comes first: it opens the connection.
    explicit ModulesConfig(QList<BasicModule *> modules);
    ~ModulesConfig() override;

    static ModulesConfig &instance();
    // Keeps the name of the last one when all have loaded.
    static const QString &currentLoadingModule() { return s_currentLoadingModule; }

    // Starts the named modules (without names, all) and switches the others off. Throws when a start
    // parameter is missing that a module can't do without; no module is on then.
    void initModules(const QStringList &names = {}, const QVariantMap &params = {});
    // Starts the same modules again, with the same parameters.
    void reloadModules();
    // The second half of a start: announces the main view, and has the next module load.
    void loadData();
    // Leaves the room. What was still to load is forgotten.
    void clearData();
    // Both, for a recording that goes back: while the modules are cleared, it is rewound, and what the way
    // back needs stays.
    void rewind();
    static bool isRewinding() { return s_isRewinding; }

    // The main module, or one of those that run.
    BasicModule *getModuleByName(const QString &name);

    bool isInitialized(const QString &module) const override;
    void logOnServer(const QString &module, const QString &message, const QVariantList &values = {}) override;

signals:
    // After each module that has loaded.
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
