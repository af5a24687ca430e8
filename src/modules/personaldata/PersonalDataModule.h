#pragma once

#include "core/modules/BasicModule.h"
#include "modules/personaldata/PersonalDataController.h"

namespace palvant::personaldata {

class PersonalDataModule final : public Module<PersonalDataController> {
public:
    PersonalDataModule() : Module(std::make_unique<PersonalDataController>()) {}
};

} // namespace palvant::personaldata
