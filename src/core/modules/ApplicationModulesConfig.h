#pragma once

#include <QString>

namespace palvant {

// How the views of a module are shown, for example in menus.
struct ModuleSettings {
    QString name;
    QString iconStyleName;
    bool enabled = true;
};

class ApplicationModulesConfig {
public:
    // The settings of the module that the view belongs to. A null pointer if the view is unknown.
    static const ModuleSettings *getConfigByView(const QString &view);
};

} // namespace palvant
