#pragma once

#include "core/access/BasicAccessStrategy.h"

#include <QWidget>

namespace palvant {

// Which views follow which rules. Rules are for all views of a class, or for those of them with an id, their
// object name. Classes go by texts that the views state themselves.
class AccessService {
public:
    // For the constructors of views, and for who makes a stock control. What was stated before is the text of
    // the base class.
    static void stateClass(QWidget *view, const QString &viewClass);

    static void addStrategy(const QString &viewClass, BasicAccessStrategy *strategy) {
        addStrategy(viewClass, {}, strategy);
    }
    static void addStrategy(const QString &viewClass, const QString &id, BasicAccessStrategy *strategy);
    // In the order in which they were added.
    static QList<BasicAccessStrategy *> getStrategies(const QString &viewClass, const QString &id = {});

    // Binds the view, and every widget in it, to the rules of its class, else to those of its class and id,
    // else to those of its base class, else to those of its base class and id.
    static void setDisplayStrategy(QWidget *view);
    // Ends that: rules don't touch the view any more, nor any widget in it.
    static void removeWatchers(QWidget *view);
};

} // namespace palvant
