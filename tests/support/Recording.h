#pragma once

#include "core/Const.h"
#include "platform/amf/Amf.h"

#include <QDateTime>
#include <QFile>
#include <QtEndian>

#include <numeric>

namespace palvant::test {

// Writes a ZIP archive, one entry after another.
class Zip {
public:
    struct Entry {
        QString name;
        QByteArray content;
        quint32 mode = 0100644; // the type of the file, and who may read and write it
        bool packed = false;
        std::optional<quint32> size{}; // a false size that the archive names for this entry
        QByteArray oldName{};          // in place of the name, in another code page than UTF-8
    };

    void add(const Entry &entry) {
        const QByteArray name = entry.oldName.isEmpty() ? entry.name.toUtf8() : entry.oldName;
        const QByteArray head = this->head(entry) + number(quint16(name.size())) + number<quint16>(0);
        m_list += "PK\1\2" + number<quint16>(3 << 8 | 20) + head + number<quint16>(0) + number<quint32>(0) +
                  number(entry.mode << 16) + number(quint32(m_bytes.size())) + name;
        m_bytes += "PK\3\4" + head + name + body(entry);
        ++m_count;
    }

    QByteArray bytes() const {
        return m_bytes + m_list + "PK\5\6" + number<quint32>(0) + number(m_count) + number(m_count) +
               number(quint32(m_list.size())) + number(quint32(m_bytes.size())) + number<quint16>(0);
    }

private:
    template<class Number>
    static QByteArray number(Number value) {
        QByteArray bytes(sizeof(Number), 0);
        qToLittleEndian(value, bytes.data());
        return bytes;
    }

    static quint32 checksum(const QByteArray &bytes) {
        quint32 sum = ~0u;
        for (const char byte : bytes) {
            sum ^= quint8(byte);
            for (int i = 0; i < 8; ++i)
                sum = sum >> 1 ^ (sum & 1 ? 0xedb88320 : 0);
        }
        return ~sum;
    }

    // The packed bytes alone, without the head and the checksum that qCompress adds.
    static QByteArray body(const Entry &entry) {
        const QByteArray packed = entry.packed ? qCompress(entry.content) : QByteArray();
        return entry.packed ? packed.mid(6, packed.size() - 10) : entry.content;
    }

    static QByteArray head(const Entry &entry) {
        return number<quint16>(20) + number<quint16>(entry.oldName.isEmpty() ? 1 << 11 : 0) +
               number<quint16>(entry.packed ? 8 : 0) + number<quint32>(0) + number(checksum(entry.content)) +
               number(quint32(body(entry).size())) +
               number(entry.size.value_or(quint32(entry.content.size())));
    }
    QByteArray m_bytes;
    QByteArray m_list;
    quint16 m_count = 0;
};

// Writes a recording as the server does.
class Recording {
public:
    struct Call {
        double time;
        QVariantList params;
    };

    static constexpr qint64 start = 1'700'000'000'000;

    QString caption = "Weekly meeting";
    QString portal = "http://portal.example/";
    double duration = 60'000;
    int version = Const::RECORD_VERSION;
    QVariantMap answers{}; // from each command to its answer
    QList<Call> calls{};   // in the order of their times

    QByteArray file() const {
        const QString scope = QString::fromLatin1(("room]" + portal + "]x").toUtf8().toBase64()) + "]1";
        const QDateTime start = QDateTime::fromMSecsSinceEpoch(Recording::start, Qt::UTC);
        QByteArray bytes = part(object("Header", {{"scopeName", scope},
                                                  {"scopeCaption", caption},
                                                  {"startDate", start},
                                                  {"endDate", start.addMSecs(qint64(duration))},
                                                  {"beginOffset", 0},
                                                  {"endOffset", 0},
                                                  {"version", version}}));
        QByteArrayList data;
        for (const auto &[method, answer] : answers.asKeyValueRange())
            data += object("Answer", {{"method", method}, {"result", QVariantList(1, answer)}});
        bytes += part(list(data));

        QByteArrayList block;
        double end = 10'000;
        for (const Call &call : calls) {
            for (; call.time >= end; end += 10'000)
                bytes += part(list(std::exchange(block, {}))); // a block without calls is written, too
            block += object("Call", {{"eventTime", call.time}, {"params", call.params}});
        }
        return block.isEmpty() ? bytes : bytes + part(list(block));
    }

    static QByteArray part(const QByteArray &value) {
        QByteArray length(4, 0);
        qToBigEndian(qint32(value.size()), length.data());
        return length + value;
    }

private:
    // A number in AMF 3, up to the largest one that is needed here.
    static QByteArray count(qsizetype number) {
        QByteArray bytes(1, char(number & 0x7f));
        while (number >>= 7)
            bytes.prepend(char((number & 0x7f) | 0x80));
        return bytes;
    }
    static QByteArray text(const QString &text) {
        return count(text.toUtf8().size() << 1 | 1) + text.toUtf8();
    }

    // An object whose class declares the names of all members.
    static QByteArray object(const QString &className, const QVariantMap &members) {
        QByteArray bytes = "\x0a" + count(members.size() << 4 | 3) + text("server." + className);
        for (const QString &name : members.keys())
            bytes += text(name);
        for (const QVariant &value : members)
            bytes += amf::write3(value);
        return bytes;
    }

    // A list as the server writes it: an object of a special class, around an array.
    static QByteArray list(const QByteArrayList &items) {
        return "\x0a\x07" + text("server.Items") + "\x09" + count(items.size() << 1 | 1) + "\x01" +
               items.join();
    }
};

} // namespace palvant::test
