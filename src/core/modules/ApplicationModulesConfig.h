#pragma once

#include <QString>

namespace palvant {

// How a module's views present themselves, in menus for example.
struct ModuleSettings {
    QString name;
    QString iconStyleName;
    bool enabled = true;
};

class ApplicationModulesConfig {
public:
    // Of the module that a view belongs to; none for an unknown view.
    static const ModuleSettings *getConfigByView(const QString &view);
};

} // namespace palvant
