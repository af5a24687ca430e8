#pragma once

#include "core/modules/BasicController.h"

namespace palvant {

// One part of the room: a model, and a controller that fills it. A module exists as long as the program runs,
// and is switched on for each room.
class BasicModule : public QObject {
    Q_OBJECT

public:
    explicit BasicModule(std::unique_ptr<BasicController> controller);
    ~BasicModule() override;

    const QString &getName() const { return m_controller->moduleName(); }
    bool isEnabled() const { return m_isEnabled; }
    BasicController *controller() const { return m_controller.get(); }
    BasicModel *model() const { return m_controller->basicModel(); }

    // Switches the module on: the model gets the start parameters, and the server can call the controller's
    // functions. Throws if a parameter is missing without which the module can't work.
    virtual void init(const QVariantMap &params);
    // Switches the module off, and clears its model. Answers that come later are ignored.
    void uninit();

private:
    void dispatchInitialized();

    std::unique_ptr<BasicController> m_controller;
    bool m_isEnabled = false;
};

// A module that has a controller of its own class. The main program makes one object of each module, and
// getInstance() returns it.
template<class ItsController>
class Module : public BasicModule {
public:
    using Controller = ItsController;

    explicit Module(std::unique_ptr<Controller> controller) : BasicModule(std::move(controller)) {
        Q_ASSERT(!s_instance);
        s_instance = this;
    }
    ~Module() override { s_instance = nullptr; }

    static Module &getInstance() {
        Q_ASSERT(s_instance);
        return *s_instance;
    }

    Controller *controller() const { return static_cast<Controller *>(BasicModule::controller()); }
    typename Controller::Model *model() const { return controller()->model(); }

private:
    static inline Module *s_instance = nullptr;
};

} // namespace palvant
