#pragma once

#include "core/modules/BasicController.h"

namespace palvant {

// One part of the room: a model and the controller that fills it. It lives as long as the program, and is
// switched on for each room.
class BasicModule : public QObject {
    Q_OBJECT

public:
    explicit BasicModule(std::unique_ptr<BasicController> controller);
    ~BasicModule() override;

    const QString &getName() const { return m_controller->moduleName(); }
    bool isEnabled() const { return m_isEnabled; }
    BasicController *controller() const { return m_controller.get(); }
    BasicModel *model() const { return m_controller->basicModel(); }

    // Hands the start parameters to the model, and the controller's callbacks to the call channel. Throws
    // when a parameter is missing that the module can't do without.
    virtual void init(const QVariantMap &params);
    // Clears the model. Answers that are still to come are ignored.
    void uninit();

private:
    void dispatchInitialized();

    std::unique_ptr<BasicController> m_controller;
    bool m_isEnabled = false;
};

// A module with its own kind of controller. The program's main part makes the one object of each kind, which
// `getInstance` returns from then on.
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
