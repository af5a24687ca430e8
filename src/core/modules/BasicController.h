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
    // classText is the dotted path of the class. It is the category of the controller's log lines.
    BasicController(QString moduleName, const QString &classText, std::shared_ptr<BasicModel> model);

    const QString &moduleName() const { return m_moduleName; }
    BasicModel *basicModel() const { return m_model.get(); }
    const CallbackTable &callbacks() const { return m_callbacks; }

    // Asks the server for the module's first data. Called when it is this module's turn to load.
    virtual void getData() {}
    // Whether the module can't finish loading before the participant has done something.
    virtual bool waitsForParticipant() const { return false; }

    // Writes a line into the server's log. "{0}", "{1}" and so on in the text stand for the values.
    void logOnServer(const QString &text, const QVariantList &values = {});

    // From now on, functions that were wrapped in inThisRoom() do nothing.
    virtual void leaveRoom() { m_room = std::make_shared<char>(); }

protected:
    const Logger log;

    // Sends a command of this module. `secret(value)` keeps an argument out of the log. `answered` gets the
    // answer. `failed` gets the error if the call has failed, or an invalid value if the answer is empty
    // although `answered` waits for it. Both failures are logged. If the participant leaves the room before
    // the answer comes, neither function is called.
    using Function = std::function<void(const QVariant &)>;
    void remoteCall(const QString &command, const QVariantList &arguments = {}, Function answered = {},
                    Function failed = {});
    // The same for an answer that is a list of records. Any other answer counts as a failure.
    void requestRecords(const QString &command, const QVariantList &arguments,
                        std::function<void(ParamsReader &)> read, Function failed = {});
    // The same for an answer that the log must not show, for example because it holds passwords or messages.
    void requestSecretRecords(const QString &command, const QVariantList &arguments,
                              std::function<void(ParamsReader &)> read, Function failed = {});

    // Sends a change of which only a refusal matters. It isn't accepted if the server refuses it, or if the
    // connection is lost before the answer. An empty answer is no refusal: servers also answer so when they
    // have done what was asked.
    void sendChange(const QString &command, const QVariantList &arguments,
                    const std::function<void(bool isAccepted)> &answered);
    // The same, for a record that shows the change already, in its fields of the kind UndoField.
    void sendChange(const QString &command, const QVariantList &arguments,
                    const std::shared_ptr<Record> &changed,
                    const std::function<void(bool isAccepted)> &answered = {});

    // Wraps a function that is called later. It does nothing if the participant has left the room by then.
    template<class Run>
    auto inThisRoom(Run run) const {
        return [room = std::weak_ptr(m_room), run = std::move(run)]<class... Values>(Values &&...values) {
            if (!room.expired())
                run(std::forward<Values>(values)...);
        };
    }

    // Lets the server call a function: `callback("addMessages", &ChatController::addMessages)`. A parameter
    // of the type Secret<...> keeps its argument out of the log.
    template<class Object, class Member>
    void callback(const QString &command, Member Object::*function) {
        m_callbacks.add(command, static_cast<Object *>(this), function);
    }
    // The same for a function of a part of this controller, which lives as long as the controller.
    template<class Part, class Member>
    void callback(const QString &command, Part *part, Member Part::*function) {
        m_callbacks.add(command, part, function);
    }
    // Either of these, for a function that uses the participant's devices, or asks the participant something.
    // It isn't called in a recording, since the server's call wasn't meant for those who watch the recording.
    template<class... PartAndFunction>
    void liveCallback(const QString &command, PartAndFunction... partAndFunction) {
        callback(command, partAndFunction...);
        m_callbacks.makeLive(command);
    }

    // Every controller gets these notices as soon as it exists. Notices about a connection that was replaced
    // by another one are left out.
    virtual void connectionSuccess(const ConnectionEvent &) {}
    virtual void connectionClosed(const ConnectionEvent &) {}
    virtual void clearModelHandler() {}

private:
    using Shown = QVariant (*)(const QVariant &answer);
    void requestRecords(const QString &command, const QVariantList &arguments,
                        std::function<void(ParamsReader &)> read, Function failed, Shown shown);
    void connectionChanged(const ConnectionEvent &event);
    void callFailed(const QString &command, const QVariant &shown, const Function &failed,
                    const QVariant &error = {});
    void warnOfRepetition(const QString &command);

    QString m_moduleName;
    std::shared_ptr<BasicModel> m_model;
    CallbackTable m_callbacks;
    std::shared_ptr<char> m_room = std::make_shared<char>();
    QString m_lastCommand;
    QElapsedTimer m_sinceLastCall;
};

// A controller that has a model of its own class.
template<class ItsModel>
class Controller : public BasicController {
public:
    using Model = ItsModel;

    Controller(QString moduleName, const QString &classText, std::shared_ptr<Model> model)
        : BasicController(std::move(moduleName), classText, std::move(model)) {}

    Model *model() const { return static_cast<Model *>(basicModel()); }
};

} // namespace palvant
