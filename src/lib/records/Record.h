#pragma once

#include <QObject>
#include <QVariant>

#include <functional>
#include <vector>

namespace palvant {

class FieldBase;
class ObservableListBase;

// A set of named fields that announces its own changes, and only real ones. Subclasses declare Field members;
// they need no macro of their own.
class Record : public QObject {
    Q_OBJECT

public:
    explicit Record(QObject *parent = nullptr) : QObject(parent) {}

    // The field of that name, for those who follow one by name; none when there is none.
    FieldBase *field(QStringView name) const;
    // All of them, as they were declared.
    std::vector<const FieldBase *> fields() const;

    // The line that a list shows and a screen reader reads.
    virtual QString lineOfText() const { return {}; }
    // What a screen reader adds, where pictures beside the line say more.
    virtual QString description() const { return {}; }

signals:
    // The name is the field's own constant: comparing it costs little.
    void fieldChanged(const QString &name);

private:
    friend class FieldBase;
    friend class ObservableListBase;

    void announce(const QString &field);

    FieldBase *m_lastField = nullptr;
    // Those that hold it, once for each place: a connection to each would be as large as the record itself.
    std::vector<ObservableListBase *> m_lists;
};

class FieldBase {
public:
    Q_DISABLE_COPY_MOVE(FieldBase)

    const QString &name() const;
    // The one that it belongs to.
    const Record *record() const { return m_owner; }
    virtual QVariant toVariant() const = 0;
    // The value as a flag: nothing, 0, an empty text and an absent one are false.
    virtual bool isTrue() const = 0;
    virtual void setVariant(const QVariant &value) = 0;

protected:
    FieldBase(Record *owner, const char *name) : m_owner(owner), m_name(name), m_before(owner->m_lastField) {
        owner->m_lastField = this;
    }
    virtual ~FieldBase() = default;
    void announce() { m_owner->announce(name()); }

private:
    friend class Record;
    Record *m_owner;
    const char *m_name;
    FieldBase *m_before;
};

enum class Announce { Changes, EveryWrite };

// One field of a record: reads and writes like its value. A rule may change what is stored (a trimmed name).
template<class T>
class Field final : public FieldBase {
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
    // What has been through the same rule stays as it is.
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
    Field &store(T value) {
        if (m_when == Announce::EveryWrite || m_value != value) {
            m_value = std::move(value);
            announce();
        }
        return *this;
    }

    T m_value;
    Rule m_rule;
    Announce m_when;
};

} // namespace palvant
