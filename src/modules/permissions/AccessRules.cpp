#include "modules/permissions/AccessRules.h"

#include "modules/permissions/PermissionsModule.h"
#include "platform/widgets/PopUp.h"

#include <QAction>
#include <QEvent>
#include <QMenu>

namespace palvant::permissions {

namespace {

// Shows or hides one control. A control without a parent would open as a window of its own, so it is shown
// only once it has been put into a view.
class ShownControl final : public QObject {
public:
    explicit ShownControl(QWidget *control) : QObject(control), m_control(control) {
        control->installEventFilter(this);
    }

    void setAllowed(bool isAllowed) {
        m_isAllowed = isAllowed;
        apply();
    }

    bool eventFilter(QObject *, QEvent *event) override {
        // If the new parent is visible, Qt marks the control as hidden after this event. So the control is
        // shown a moment later.
        if (event->type() == QEvent::ParentChange && !m_control->isWindow())
            QMetaObject::invokeMethod(this, &ShownControl::apply,
                                      m_control->parentWidget()->isVisible() ? Qt::QueuedConnection
                                                                             : Qt::DirectConnection);
        return false;
    }

private:
    void apply() {
        if (!m_isAllowed || !m_control->isWindow())
            m_control->setVisible(m_isAllowed);
    }

    QWidget *const m_control;
    bool m_isAllowed = false;
};

} // namespace

void allow(QWidget *control, const Conditions &conditions) {
    follow(new ShownControl(control), conditions, &ShownControl::setAllowed);
}

void allow(QAction *entry, const Conditions &conditions) {
    follow(entry, conditions, [entry](bool isAllowed) {
        if (!isAllowed && entry->menu())
            entry->menu()->hide();
        entry->setVisible(isAllowed);
        // An open menu without entries would be a mere dot on the screen that takes the next click.
        for (QObject *place : entry->associatedObjects()) {
            auto *menu = qobject_cast<QMenu *>(place);
            if (menu && menu->isVisible() && menu->isEmpty())
                menu->close();
        }
    });
}

void allow(PopUp *popUp, const Conditions &conditions) {
    follow(popUp, conditions, [popUp](bool isAllowed) {
        if (!isAllowed)
            popUp->close();
    });
}

void follow(QObject *receiver, const Conditions &conditions, std::function<void(bool)> function) {
    struct Rule {
        const Conditions conditions;
        const std::function<void(bool)> function;
        bool isAllowed;
    };
    // A shared pointer, since the function may delete the receiver, and the connections with it.
    const auto rule = std::make_shared<Rule>(conditions, std::move(function), conditions.hold());
    conditions.watch(receiver, [rule] {
        const bool isAllowed = rule->conditions.hold();
        if (std::exchange(rule->isAllowed, isAllowed) != isAllowed)
            rule->function(isAllowed);
    });
    rule->function(rule->isAllowed);
}

bool isAllowed(const Conditions &conditions) {
    return conditions.hold();
}

Conditions anyOf(std::initializer_list<Condition> conditions) {
    return Conditions(conditions, Conditions::Any);
}

// --- What the answer depends on

Condition::Condition(const QString &right)
    : m_model(PermissionsModule::getInstance().model()), m_right(right) {}

bool Condition::holds() const {
    if (!m_model)
        return false;
    if (m_flag)
        return m_flag->isTrue();
    const auto own = static_cast<const PermissionsModel &>(*m_model).getOwnPermissionByName(m_right);
    return own && own->value;
}

void Condition::watch(QObject *receiver, const std::function<void()> &function) const {
    if (m_flag) {
        QObject::connect(m_model, &Record::fieldChanged, receiver, function);
        return;
    }
    // Watches the list and not the record of the right: another record may take its place.
    const auto &rights = static_cast<const PermissionsModel &>(*m_model).ownPermissionList;
    QObject::connect(&rights, &ObservableListBase::recordChanged, receiver, function);
    QObject::connect(&rights, &ObservableListBase::listChanged, receiver, function);
}

bool Conditions::hold() const {
    return m_kind == All ? std::ranges::all_of(m_list, &Condition::holds)
                         : std::ranges::any_of(m_list, &Condition::holds);
}

void Conditions::watch(QObject *receiver, const std::function<void()> &function) const {
    for (const Condition &condition : m_list)
        condition.watch(receiver, function);
}

} // namespace palvant::permissions
