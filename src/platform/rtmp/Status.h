#pragma once

#include <QMetaType>
#include <QString>
#include <QVariant>

namespace palvant::rtmp {

// A report of a connection or a stream: a code such as "NetConnection.Connect.Success", and all that the
// server sent with it.
struct Status {
    QString code;
    QString description;
    QVariantMap info;

    static Status from(const QVariant &info) {
        const QVariantMap map = info.toMap();
        return {map.value("code").toString(), map.value("description").toString(), map};
    }
};

} // namespace palvant::rtmp

Q_DECLARE_METATYPE(palvant::rtmp::Status)
