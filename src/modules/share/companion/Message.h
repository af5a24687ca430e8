#pragma once

#include "lib/records/Record.h"
#include "lib/utils/Utils.h"
#include "platform/amf/Amf.h"

namespace palvant::share {

class Message;
using MessagePointer = std::shared_ptr<Message>;

// A message between this program and the companion. On the wire, it is an object with a class name and the
// fields below.
class Message : public Record {
public:
    explicit Message(const QString &type = {}) : Message(CLASS, type) {}
    // Makes a message of the object's class or, if it has no class, of its type. Returns a null pointer if
    // there is no such message.
    static MessagePointer from(const amf::TypedObject &object);

    Field<QString> type{this, "type"};
    Field<QVariant> data{this, "data"};
    Field<QString> uid{this, "uid", Utils::newId()}; // an answer has the same one as its question

    amf::TypedObject toObject() const;
    void read(const QVariantMap &members);
    QString toString() const; // for the log

protected:
    static inline const QString FAMILY = "drostel.messages.";
    static inline const QString CLASS = FAMILY + "Message";

    Message(const QString &className, const QString &type) : m_className(className) { this->type = type; }

private:
    const QString m_className;
};

// Asks the companion to send the screen to this server.
class StartMessage final : public Message {
public:
    StartMessage() : Message(FAMILY + "StartMessage", "startDesktopCapture") {}

    Field<QString> userId{this, "userId"};
    Field<QString> address{this, "address"};
    Field<QString> port{this, "port"};
    Field<QString> protocol{this, "protocol"};
    Field<QString> appName{this, "appName"};
    Field<QString> room{this, "room"};
    Field<int> quality{this, "quality", 1};
    Field<QString> newParams{this, "newParams"}; // the newer companion reads only this link
};

// The companion says that it is there.
class ConfirmMessage final : public Message {
public:
    static inline const QString TYPE = "confirm";
    ConfirmMessage() : Message(FAMILY + "ConfirmMessage", TYPE) {}

    Field<bool> isWrongVersion{this, "isWrongVersion"};
    Field<bool> isClosing{this, "isClosing"};
};

// The companion says whether it is sending the screen. If this program sends the message, it asks the
// companion to stop.
class StatusMessage final : public Message {
public:
    static inline const QString TYPE = "translationStatus";
    StatusMessage() : Message(FAMILY + "StatusMessage", TYPE) {}

    Field<bool> isOn{this, "isOn"};
    Field<bool> isReady{this, "isReady"};
};

class QualityMessage final : public Message {
public:
    QualityMessage() : Message(FAMILY + "QualityMessage", "translationQuality") {}

    Field<int> quality{this, "quality", 1};
};

// Asks whether the companion is there.
class CheckMessage final : public Message {
public:
    CheckMessage() : Message(FAMILY + "CheckMessage", "check") {}
};

// Asks whether the companion can reach this server.
class CheckBroadcastMessage final : public Message {
public:
    CheckBroadcastMessage() : Message(FAMILY + "CheckBroadcastMessage", "checkBroadcast") {}

    Field<QString> address{this, "address"};
    Field<QString> port{this, "port"};
    Field<QString> protocol{this, "protocol"};
    Field<QString> appName{this, "appName"};
};

class CheckResultMessage final : public Message {
public:
    static inline const QString TYPE = "checkResult";
    CheckResultMessage() : Message(FAMILY + "CheckResultMessage", TYPE) {}

    Field<bool> connectionPassed{this, "connectionPassed"};
};

// Errors of the connection. They are passed on as messages, too.
struct Notice {
    static inline const QString SERIALIZE_ERROR = "serializeError";
    static inline const QString DESERIALIZE_ERROR = "deserializeError";
    static inline const QString CONNECT_FAILURE_ERROR = "connectFailureError";

    static MessagePointer of(const QString &type);
};

} // namespace palvant::share
