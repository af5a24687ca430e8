#pragma once

#include <QCheckBox>
#include <QPointer>
#include <QVariant>

namespace palvant {

// The values of the boxes that are ticked, in the order in which they were ticked.
class CheckboxGroup : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    const QVariantList &selectedValue() const { return m_selected; }
    // Ticks the boxes of these values; the others stay as they are.
    void setSelectedValue(const QVariantList &values);

signals:
    void selectedValueChanged();

private:
    friend class CheckboxExtended;

    QVariantList m_selected;
};

// A check box that stands for one value of a group.
class CheckboxExtended : public QCheckBox {
    Q_OBJECT

public:
    CheckboxExtended(const QString &label, CheckboxGroup *group, const QVariant &value,
                     QWidget *parent = nullptr);

    const QVariant &value() const { return m_value; }
    void setValue(const QVariant &value);

private:
    void updateGroup();

    QPointer<CheckboxGroup> m_group;
    QVariant m_value;
};

} // namespace palvant
