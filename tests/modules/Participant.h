#pragma once

#include "core/PVAPI.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "modules/Modules.h"
#include "platform/rtmp/Connection.h"
#include "platform/widgets/PopUpLayer.h"
#include "room/Room.h"
#include "support/Input.h"

namespace palvant::test {

// A participant who enters a practice room, with the modules that every room starts first, and with further
// ones if a test names them. Message boxes open in the participant's window. The destructor leaves the room.
class Participant final : public QObject {
public:
    explicit Participant(room::Room &room, const QStringList &others = {})
        : m_started(QStringList{ModulesNames::AUTORIZATION, ModulesNames::PERSONAL_DATA} + others),
          m_room(room) {
        show(window);
        for (const QString &type :
             {SystemEvent::ALL_MODULES_INITIALIZED, SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS})
            StaticDispatcher::instance().subscribe(type, this, &Participant::noteEvent);
        using Authorization = authorization::AuthorizationController;
        using PersonalData = personaldata::PersonalDataController;
        note(modules.authorization.controller(), &Authorization::signInOpened, "SignInOpened");
        note(modules.authorization.controller(), &Authorization::signInClosed, "SignInClosed");
        note(modules.authorization.controller(), &Authorization::backToStart, "BackToStart");
        note(modules.personalData.controller(), &PersonalData::profileOpened, "ProfileOpened");
        note(modules.personalData.controller(), &PersonalData::profileAccepted, "ProfileAccepted");
    }
    ~Participant() override { leave(); }

    // Enters with the portal's start parameters. The given parameters replace those of the same name.
    void enter(const QVariantMap &others = {}) {
        QVariantMap parameters;
        for (const auto &[name, value] : m_room.portal.parameters.asKeyValueRange())
            parameters[name] = value;
        parameters.insert(others);
        notices.clear();
        PVAPI::initModules(m_started, parameters);
    }
    void leave() {
        PVAPI::clearData();
        if (rtmp::Connection *connection = PVAPI::getNetConnection())
            connection->close();
        PVAPI::setNetConnection(nullptr);
        SystemEvent::isAllModulesInitialized = false;
    }

    // What the shell was told: the controllers' signals above, "Room", "LimitNumberOfActiveUsers".
    QStringList notices;
    QList<AlertEX *> boxes() const {
        QList<AlertEX *> open;
        for (AlertEX *box : window.findChildren<AlertEX *>()) {
            if (box->isOpen())
                open.append(box);
        }
        return open;
    }

    QWidget window;
    PopUpLayer layer{&window};
    Modules modules;

private:
    template<class Sender, class Signal>
    void note(const Sender *sender, Signal signal, const QString &notice) {
        connect(sender, signal, this, [this, notice] { notices.append(notice); });
    }
    void noteEvent(const BasicEvent &event) {
        notices.append(QString(event.type()).remove("SystemEvent").replace("AllModulesInitialized", "Room"));
    }

    const QStringList m_started;
    room::Room &m_room;
};

} // namespace palvant::test
