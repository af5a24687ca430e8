#pragma once

#include "platform/amf/Objects.h"

namespace palvant::amf {

// Reads AMF 3 values. All values that one reader reads share their tables of references.
class Reader3 {
public:
    // Objects that encode themselves in a form of their own can be read only if they are lists around an
    // array: those of a known class, or, in stored files, of any class.
    enum class Lists { Known, OfAnyClass };

    explicit Reader3(Input &input, Lists lists = Lists::Known)
        : m_input(input), m_lists(lists), m_objects(input) {}

    QVariant read();
    // The class of the object that was read last. If it holds other objects, this is the class of the outer
    // one.
    const QString &className() const { return m_className; }

private:
    // What all objects of one class have in common.
    struct Traits {
        QString className;
        QStringList members;
        bool dynamic = false;  // each object can have further members
        bool external = false; // the objects encode themselves in a form of their own
        qsizetype size = 0;
    };

    quint32 readNumber();
    const QString &readText(); // the reference is valid until the next text is read
    QVariantList readItems(quint32 count);
    void readNamed(QVariantMap &members);
    QVariant readArray(quint32 count);
    QVariant readObject(quint32 head);
    Traits readTraits(quint32 head);
    template<class Number>
    QVariantList readVector(quint32 count);
    QVariantMap readDictionary(quint32 count);

    // Reads a value that has a place in the table of objects. It begins with the number of an earlier object,
    // or with a size, after which the value itself follows.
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
