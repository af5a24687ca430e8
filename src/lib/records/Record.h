#pragma once

#include <QObject>
#include <QVariant>

#include <functional>
#include <memory>
#include <vector>

namespace palvant {

class FieldBase;
class ObservableListBase;

// An object with named fields, which emits fieldChanged() when the value of a field really changes. A
// subclass declares its fields as members of the type Field. It needs no Q_OBJECT.
class Record : public QObject {
    Q_OBJECT

public:
    explicit Record(QObject *parent = nullptr) : QObject(parent) {}

    // The field of this name, or a null pointer.
    FieldBase *field(QStringView name) const;
    // All fields, in the order in which they are declared.
    std::vector<const FieldBase *> fields() const;

    // For sendChange(): changes in fields of the kind UndoField are being sent. The result stands for them.
    // Give it back when the server answers. It is dropped if no answer can come any more, for example because
    // the participant has left the room.
    std::shared_ptr<void> changeSent();
    void changeAnswered(const std::shared_ptr<void> &change, bool isAccepted);

    // The line that a list shows for this record, and that a screen reader reads.
    virtual QString lineOfText() const { return {}; }
    // What a screen reader reads after the line, if pictures beside the line tell more.
    virtual QString description() const { return {}; }

signals:
    // `name` is the constant that the name() of the field returns, so it is quick to compare.
    void fieldChanged(const QString &name);

private:
    friend class FieldBase;
    friend class ObservableListBase;

    void announce(const QString &field);

    FieldBase *m_lastField = nullptr;
    std::weak_ptr<void> m_sentChange; // the latest one, until the server has answered it
    // The lists that hold this record. A list that holds it twice stands here twice. Connections to the lists
    // would need as much memory as the record itself.
    std::vector<ObservableListBase *> m_lists;
};

class FieldBase {
public:
    Q_DISABLE_COPY_MOVE(FieldBase)

    const QString &name() const;
    // The record that has this field.
    const Record *record() const { return m_owner; }
    virtual QVariant toVariant() const = 0;
    // False for false, 0, NaN, an empty text or list, and a missing value.
    virtual bool isTrue() const = 0;
    virtual void setVariant(const QVariant &value) = 0;

protected:
    FieldBase(Record *owner, const char *name) : m_owner(owner), m_name(name), m_before(owner->m_lastField) {
        owner->m_lastField = this;
    }
    virtual ~FieldBase() = default;
    // The server has answered the latest change of the record.
    virtual void changeAnswered(bool) {}
    bool isChangeSent() const { return !m_owner->m_sentChange.expired(); }
    void announce() { m_owner->announce(name()); }

private:
    friend class Record;
    Record *m_owner;
    const char *m_name;
    FieldBase *m_before;
};

enum class Announce { Changes, EveryWrite };

// A field of a record. It is read and assigned like a plain value. A rule can change a value before it is
// stored, for example remove the spaces around a name.
template<class T>
class Field : public FieldBase {
public:
    using Rule = T (*)(T);

    Field(Record *owner, const char *name, T initial = {}, Announce when = Announce::Changes,
          Rule rule = nullptr)
        : FieldBase(owner, name), m_value(std::move(initial)), m_rule(rule), m_when(when) {}

    const T &operator()() const { return m_value; }
    operator const T &() const { return m_value; }
    const T *operator->() const { return &m_value; }

    Field &operator=(T value) {
        if (m_rule)
            value = m_rule(std::move(value));
        return store(std::move(value));
    }
    // If the other field has the same rule, its value needn't go through the rule again.
    Field &operator=(const Field &other) {
        return m_rule == other.m_rule ? store(other.m_value) : *this = other.m_value;
    }

    QVariant toVariant() const override { return QVariant::fromValue(m_value); }
    bool isTrue() const override {
        if constexpr (requires { m_value.has_value(); })
            return m_value.has_value() && *m_value != std::remove_cvref_t<decltype(*m_value)>{};
        else if constexpr (std::is_floating_point_v<T>)
            return m_value == m_value && m_value != 0;
        else if constexpr (requires { m_value.isEmpty(); })
            return !m_value.isEmpty();
        else
            return m_value != T{};
    }
    void setVariant(const QVariant &value) override { *this = value.value<T>(); }

private:
    template<class Value>
    Field &store(Value &&value) {
        if (m_when == Announce::EveryWrite || m_value != value) {
            m_value = std::forward<Value>(value);
            announce();
        }
        return *this;
    }

    T m_value;
    Rule m_rule;
    Announce m_when;
};

// A field that shows the participant's change at once: `isShared.change(true)`. After that, sendChange()
// sends it. Only what the server says is assigned to the field.
//
// The server tells each change to all participants, also to its author, and usually answers the author after
// that. Until it has answered the latest own change, the field keeps that one, or it would jump back and
// forth over a slow line. Then it gets what the server has told last. That can be the change of another
// participant or, after a refusal, the value from before.
template<class T>
class UndoField final : public Field<T> {
public:
    UndoField(Record *owner, const char *name) : Field<T>(owner, name) {}

    void change(T value) { Field<T>::operator=(std::move(value)); }

    UndoField &operator=(T value) {
        m_told = value;
        m_waits = this->isChangeSent();
        if (!m_waits)
            change(std::move(value));
        return *this;
    }
    UndoField &operator=(const UndoField &other) { return *this = other(); }
    void setVariant(const QVariant &value) override { *this = value.value<T>(); }

private:
    void changeAnswered(bool isAccepted) override {
        if (isAccepted && !m_waits) // the server has answered first
            m_told = (*this)();
        m_waits = false;
        change(m_told);
    }

    T m_told{};           // what the server has told last
    bool m_waits = false; // m_told came after the own change was sent, and doesn't show yet
};

} // namespace palvant
