#pragma once

#include "core/modules/BasicModule.h"

namespace palvant {

// Stands above the room modules: it answers which of them are switched on as parts of it. It never loads.
class MainModule final : public Module<Controller<BasicModel>> {
public:
    MainModule();

    // Announces that the room's main view is set up.
    void init(const QVariantMap &params) override;

    bool isSubmoduleEnabled(const QString &name) const;
    void enableSubmodule(BasicModule &module, const QVariantMap &params);
    void disableModule(BasicModule &module);

    QList<BasicModule *> submodules;
};

} // namespace palvant
