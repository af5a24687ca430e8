#include "core/access/AccessService.h"

#include "core/access/ITriggerable.h"

#include <QPointer>

namespace palvant {

namespace {

using Key = std::pair<QString, QString>;

QHash<Key, QList<QPointer<BasicAccessStrategy>>> registry;

// The texts of the class and of its base.
constexpr auto classProperty = "accessClass";
// A child of each bound view, on which its bindings hang.
const QString bindingsName = "accessBindings";

// Views that are still to be bound, the next one last.
QList<QPointer<QWidget>> waiting;

QList<BasicAccessStrategy *> strategiesFor(const QWidget *view) {
    for (const QString &viewClass : view->property(classProperty).toStringList()) {
        for (const QString &id : {QString(), view->objectName()}) {
            if (const auto strategies = AccessService::getStrategies(viewClass, id); !strategies.isEmpty())
                return strategies;
        }
    }
    return {};
}

// Whatever is set here may remove the view, or end it.
void bindView(QWidget *view) {
    delete view->findChild<QObject *>(bindingsName, Qt::FindDirectChildrenOnly);
    const auto strategies = strategiesFor(view);
    if (strategies.isEmpty())
        return;

    const QPointer<QObject> bindings = new QObject(view);
    bindings->setObjectName(bindingsName);
    const auto follow = [&](const BasicAccessStrategy *strategy, auto function) {
        QObject::connect(strategy, &BasicAccessStrategy::accessChanged, bindings, function);
    };
    for (const BasicAccessStrategy *strategy : strategies) {
        for (const QString &field : strategy->bindSiteFields()) {
            const auto set = [view, name = field.toLatin1()](bool access) {
                view->setProperty(name, access);
            };
            follow(strategy, set);
            set(strategy->access());
            if (!bindings)
                return;
        }
    }
    // The first rule switches the view.
    if (auto *triggerable = dynamic_cast<ITriggerable *>(view)) {
        follow(strategies.first(), [triggerable](bool access) { triggerable->trigger(access); });
        if (!std::exchange(triggerable->installed, true))
            triggerable->trigger(strategies.first()->access());
    }
}

} // namespace

void AccessService::stateClass(QWidget *view, const QString &viewClass) {
    view->setProperty(classProperty,
                      QStringList{viewClass} + view->property(classProperty).toStringList().mid(0, 1));
}

void AccessService::addStrategy(const QString &viewClass, const QString &id, BasicAccessStrategy *strategy) {
    registry[{viewClass, id}].append(strategy);
}

QList<BasicAccessStrategy *> AccessService::getStrategies(const QString &viewClass, const QString &id) {
    QList<BasicAccessStrategy *> strategies;
    for (const auto &strategy : registry.value({viewClass, id})) {
        if (strategy)
            strategies.append(strategy);
    }
    return strategies;
}

void AccessService::setDisplayStrategy(QWidget *view) {
    const auto others = waiting.size();
    const auto inside = view->findChildren<QWidget *>();
    waiting.append(QList<QPointer<QWidget>>(inside.rbegin(), inside.rend()));
    waiting.append(view);
    while (waiting.size() > others) {
        if (const QPointer<QWidget> next = waiting.takeLast())
            bindView(next);
    }
}

void AccessService::removeWatchers(QWidget *view) {
    const auto inside = view->findChildren<QWidget *>();
    for (auto &other : waiting) {
        if (other == view || inside.contains(other))
            other.clear();
    }
    for (QObject *bindings : view->findChildren<QObject *>(bindingsName)) {
        if (auto *triggerable = dynamic_cast<ITriggerable *>(bindings->parent()))
            triggerable->installed = false;
        delete bindings;
    }
}

} // namespace palvant
