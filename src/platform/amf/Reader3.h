#pragma once

#include "platform/amf/Objects.h"

namespace palvant::amf {

// Reads AMF 3 values that share their tables of references.
class Reader3 {
public:
    // Which objects in a form of their own are lists around an array. There is no reading any others.
    enum class Lists { Known, OfAnyClass };

    explicit Reader3(Input &input, Lists lists = Lists::Known)
        : m_input(input), m_lists(lists), m_objects(input) {}

    QVariant read();
    // Of the object that was read last; the outer one, if there were others in it.
    const QString &className() const { return m_className; }

private:
    // What objects of one kind have in common.
    struct Traits {
        QString className;
        QStringList members;
        bool dynamic = false;  // members of its own follow
        bool external = false; // a form of its own
        qsizetype size = 0;
    };

    quint32 readNumber();
    const QString &readText(); // until the next one is read
    QVariantList readItems(quint32 count);
    void readNamed(QVariantMap &members);
    QVariant readArray(quint32 count);
    QVariant readObject(quint32 head);
    Traits readTraits(quint32 head);
    template<class Number>
    QVariantList readVector(quint32 count);
    QVariantMap readDictionary(quint32 count);

    // What has a place in the table of objects: the number of an earlier one, or a size and the value itself.
    template<class Read>
    QVariant readShared(Read read) {
        const quint32 head = readNumber();
        return head & 1 ? m_objects.add([&] { return read(head >> 1); }) : m_objects.at(head >> 1);
    }

    Input &m_input;
    const Lists m_lists;
    Objects m_objects;
    std::vector<QString> m_texts;
    std::vector<Traits> m_traits;
    QString m_className;
};

} // namespace palvant::amf
