#pragma once

#include "core/PVAPI.h"
#include "core/events/MobileEvent.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesConfig.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "modules/authorization/AuthorizationModule.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "platform/rtmp/Connection.h"
#include "platform/widgets/PopUpLayer.h"
#include "room/Room.h"
#include "support/Input.h"

namespace palvant::test {

// Somebody who comes into a practice room: the modules that every room starts with, further ones where a test
// wants them, and a window for what they are told. Leaves at its end.
class Participant final : public QObject {
public:
    explicit Participant(room::Room &room, const QList<BasicModule *> &others = {})
        : config(QList<BasicModule *>{&authorization, &personalData} + others), m_room(room) {
        show(window);
        for (const QString &type :
             {MobileEvent::AUTHORIZATION_VIEW_ADD, MobileEvent::AUTHORIZATION_VIEW_REMOVE,
              MobileEvent::LOGIN_ERROR, MobileEvent::PERSONAL_DATA_FORM_OPEN,
              MobileEvent::PERSONAL_DATA_FORM_CLOSE, SystemEvent::ALL_MODULES_INITIALIZED,
              SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS})
            StaticDispatcher::instance().subscribe(type, this, &Participant::note);
    }
    ~Participant() override { leave(); }

    // With the portal's start parameters, and these in their place.
    void enter(const QVariantMap &others = {}) {
        QVariantMap parameters;
        for (const auto &[name, value] : m_room.portal.parameters.asKeyValueRange())
            parameters[name] = value;
        parameters.insert(others);
        notices.clear();
        PVAPI::initModules({}, parameters);
    }
    void leave() {
        PVAPI::clearData();
        if (rtmp::Connection *connection = PVAPI::getNetConnection())
            connection->close();
        PVAPI::setNetConnection(nullptr);
    }

    // What has been asked of the shell: "ViewAdd", "ViewRemove", "FormOpen", "FormClose", "LoginError",
    // "Room", "LimitNumberOfActiveUsers".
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
    authorization::AuthorizationModule authorization;
    personaldata::PersonalDataModule personalData;
    ModulesConfig config;

private:
    void note(const BasicEvent &event) {
        static const QRegularExpression subject("mobileEvent(Authorization|PersonalData)?|SystemEvent");
        notices.append(QString(event.type()).remove(subject).replace("AllModulesInitialized", "Room"));
    }

    room::Room &m_room;
};

} // namespace palvant::test
