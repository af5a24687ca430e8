#include "core/modules/MainModule.h"

#include "core/events/MainEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/log/Masked.h"

namespace palvant {

namespace {

const QString CLASS = "org.zelvora.palvant.modules.main.MainModule";
const Logger log = LogUtil::getLogger(CLASS);

} // namespace

MainModule::MainModule()
    : Module(std::make_unique<Controller>(ModulesNames::MAIN, CLASS, std::make_shared<BasicModel>())) {}

void MainModule::init(const QVariantMap &params) {
    log.info("Initialization starts with params: {0}", masked(params));
    MainEvent(MainEvent::INITCOMPLETE).dispatch();
    log.info("Initialization ended");
}

} // namespace palvant
