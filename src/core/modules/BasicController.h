#pragma once

#include "core/connection/CallbackTable.h"
#include "core/modules/BasicModel.h"
#include "lib/log/LogUtil.h"

#include <QElapsedTimer>

namespace palvant {

class ConnectionEvent;

// Speaks with the server for one module.
class BasicController : public QObject {
    Q_OBJECT

public:
    // The class text names the log of the controller.
    BasicController(QString moduleName, const QString &classText, std::shared_ptr<BasicModel> model);

    const QString &moduleName() const { return m_moduleName; }
    BasicModel *basicModel() const { return m_model.get(); }
    const CallbackTable &callbacks() const { return m_callbacks; }

    // Asks for the module's first data: its turn to load has come.
    virtual void getData() {}
    // It loads no further before the participant has done something.
    virtual bool waitsForParticipant() const { return false; }

    // A line in the server's log, with "{0}", "{1}" and so on for the values.
    void logOnServer(const QString &text, const QVariantList &values = {});

    // From now on, nothing runs that was to run `inThisRoom`.
    virtual void leaveRoom() { m_room = std::make_shared<char>(); }

protected:
    const Logger log;

    // Sends a command of this module: `secret(value)` keeps an argument out of the log. The first function
    // runs with the answer, the second one when there is none (an invalid value) or when the call failed (the
    // error); this is logged in any case. Without the first one, none is expected. Neither runs when the room
    // has been left before.
    using Function = std::function<void(const QVariant &)>;
    void remoteCall(const QString &command, const QVariantList &arguments = {}, Function answered = {},
                    Function failed = {});
    // The same for an answer of positional records: one that is no list counts as none.
    void requestRecords(const QString &command, const QVariantList &arguments,
                        std::function<void(ParamsReader &)> read, Function failed = {});
    // The same for an answer that the log must not show: with a password, say, or with what people write.
    void requestSecretRecords(const QString &command, const QVariantList &arguments,
                              std::function<void(ParamsReader &)> read, Function failed = {});

    // For all that answers later: the function, which does nothing once the room has been left.
    template<class Run>
    auto inThisRoom(Run run) const {
        return [room = std::weak_ptr(m_room), run = std::move(run)]<class... Values>(Values &&...values) {
            if (!room.expired())
                run(std::forward<Values>(values)...);
        };
    }

    // Lets the server call a function: `callback("addMessages", &ChatController::addMessages)`. A parameter
    // of the kind Secret<...> keeps what the server says out of the log.
    template<class Object, class Member>
    void callback(const QString &command, Member Object::*function) {
        m_callbacks.add(command, static_cast<Object *>(this), function);
    }
    // The same for what touches the participant's devices, or asks something of them. Whoever sees a
    // recording was not meant.
    template<class Member, class Object>
    void liveCallback(const QString &command, Member Object::*function) {
        callback(command, function);
        m_callbacks.makeLive(command);
    }

    // Notices that every controller hears, from its construction on. Those of a connection that has been
    // replaced are left out.
    virtual void connectionSuccess(const ConnectionEvent &) {}
    virtual void connectionClosed(const ConnectionEvent &) {}
    virtual void clearModelHandler() {}

private:
    using Shown = QVariant (*)(const QVariant &answer);
    void requestRecords(const QString &command, const QVariantList &arguments,
                        std::function<void(ParamsReader &)> read, Function failed, Shown shown);
    void connectionChanged(const ConnectionEvent &event);
    void callFailed(const QString &command, const QVariant &answer, const Function &failed);
    void warnOfRepetition(const QString &command);

    QString m_moduleName;
    std::shared_ptr<BasicModel> m_model;
    CallbackTable m_callbacks;
    std::shared_ptr<char> m_room = std::make_shared<char>();
    QString m_lastCommand;
    QElapsedTimer m_sinceLastCall;
};

// A controller with its own kind of model.
template<class ItsModel>
class Controller : public BasicController {
public:
    using Model = ItsModel;

    Controller(QString moduleName, const QString &classText, std::shared_ptr<Model> model)
        : BasicController(std::move(moduleName), classText, std::move(model)) {}

    Model *model() const { return static_cast<Model *>(basicModel()); }
};

} // namespace palvant
