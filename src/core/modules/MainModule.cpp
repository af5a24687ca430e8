#include "core/modules/MainModule.h"

#include "core/events/MainEvent.h"
#include "core/modules/ModulesNames.h"

namespace palvant {

MainModule::MainModule()
    : Module(std::make_unique<Controller>(ModulesNames::MAIN, "org.zelvora.palvant.modules.main.MainModule",
                                          std::make_shared<BasicModel>())) {}

void MainModule::init(const QVariantMap &) {
    MainEvent(MainEvent::INITCOMPLETE).dispatch();
}

bool MainModule::isSubmoduleEnabled(const QString &name) const {
    const auto module = std::ranges::find(submodules, name, &BasicModule::getName);
    return module != submodules.end() && (*module)->isEnabled();
}

void MainModule::enableSubmodule(BasicModule &module, const QVariantMap &params) {
    module.init(params);
    BasicEvent(BasicEvent::MODULECHANGED).dispatch();
}

void MainModule::disableModule(BasicModule &module) {
    module.uninit();
    BasicEvent(BasicEvent::MODULECHANGED).dispatch();
}

} // namespace palvant
