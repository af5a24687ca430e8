/*
 * Turns messages into AMF objects and back. For an incoming object, from() looks up a function by
 * class name or type, makes an empty message with it and lets read() fill the fields. The lookup
 * table is built at the first call, from one sample of each kind.
 */
#include "modules/share/companion/Message.h"

namespace palvant::share {

namespace {

using Make = MessagePointer (*)();

template<class Kind>
MessagePointer make() {
    return std::make_shared<Kind>();
}

// A kind that isn't listed here can be sent but not received: from() returns null for it.
constexpr Make kinds[]{
    make<StartMessage>, make<ConfirmMessage>,        make<StatusMessage>,      make<QualityMessage>,
    make<CheckMessage>, make<CheckBroadcastMessage>, make<CheckResultMessage>, make<Message>,
};

// The functions that make the messages, each under its class name and under its type.
QHash<QString, Make> named() {
    QHash<QString, Make> all;
    for (const Make make : kinds) {
        const MessagePointer message = make();
        all.insert(message->toObject().className, make);
        // The plain Message has no type. Under an empty key, it would match objects that have
        // neither class nor type.
        if (!message->type->isEmpty())
            all.insert(message->type, make);
    }
    return all;
}

} // namespace

MessagePointer Message::from(const amf::TypedObject &object) {
    static const QHash<QString, Make> all = named();
    const QString &className = object.className;
    // The type counts only without a class name: an unknown class with the type "confirm" still
    // gives null.
    const Make make = all.value(className.isEmpty() ? object.members.value("type").toString() : className);
    if (!make)
        return nullptr;
    const MessagePointer message = make();
    message->read(object.members);
    return message;
}

amf::TypedObject Message::toObject() const {
    amf::TypedObject object{m_className, {}};
    for (const FieldBase *field : fields())
        object.members.insert(field->name(), field->toVariant());
    return object;
}

void Message::read(const QVariantMap &members) {
    for (const auto &[name, value] : members.asKeyValueRange()) {
        // Members without a field are skipped, and fields without a member keep their value,
        // including the new uid.
        if (FieldBase *field = this->field(name))
            field->setVariant(value);
    }
}

QString Message::toString() const {
    const amf::TypedObject object = toObject();
    return object.className + ": " + Utils::objectProperties(object.members);
}

MessagePointer Notice::of(const QString &type) {
    static const QHash<QString, QString> texts{
        {SERIALIZE_ERROR, "Drostel falied to serialize a message object using the specified IWriter class."},
        {DESERIALIZE_ERROR, "Drostel falied to deserialize message data the specified IReader class."},
        {CONNECT_FAILURE_ERROR, "Drostel falied to connect to the java side of the bridge."},
    };
    const auto notice = std::make_shared<Message>(type);
    notice->data = texts.value(type);
    return notice;
}

} // namespace palvant::share
