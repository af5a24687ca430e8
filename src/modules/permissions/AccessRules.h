#pragma once

#include "lib/records/Record.h"
#include "modules/permissions/model/PermissionVO.h"

#include <QPointer>

class QAction;
class QWidget;

namespace palvant {
class PopUp;
}

namespace palvant::permissions {

class Condition;
class Conditions;

// Shows a control while the conditions hold: `allow(entry, {PermissionVO::CHAT_MODERATION})`. Nothing else
// may show or hide it.
void allow(QWidget *control, const Conditions &conditions);
void allow(QAction *entry, const Conditions &conditions);
// Closes a question or another pop-up that is open when the conditions don't hold any more.
void allow(PopUp *popUp, const Conditions &conditions);

// For everything else: calls the function with true while the conditions hold, else with false. The first
// call comes at once, the next ones after each change, as long as the receiver exists.
// `follow(board, {PermissionVO::SHARE_DRAWING}, &BoardView::setDrawing)`
void follow(QObject *receiver, const Conditions &conditions, std::function<void(bool)> function);
template<class Receiver, class Class, class Result>
void follow(Receiver *receiver, const Conditions &conditions, Result (Class::*function)(bool)) {
    follow(receiver, conditions, [=](bool hold) { (receiver->*function)(hold); });
}

// Whether the conditions hold now.
bool isAllowed(const Conditions &conditions);

// It is enough that one of the conditions holds:
// `allow(camera, anyOf({PermissionVO::SHARE_DESKTOP, model.isOpen}))`
Conditions anyOf(std::initializer_list<Condition> conditions);

// A right of the participant, by its name, or a flag of a model. A right that the server hasn't sent doesn't
// hold, nor does a flag of a model that was deleted.
class Condition {
public:
    explicit(false) Condition(const QString &right);
    explicit(false) Condition(const FieldBase &flag) : m_model(flag.record()), m_flag(&flag) {}

    bool holds() const;
    // Calls the function after each change that may concern this condition, as long as the receiver exists.
    void watch(QObject *receiver, const std::function<void()> &function) const;

private:
    QPointer<const Record> m_model;
    const FieldBase *m_flag = nullptr;
    QString m_right;
};

// Several conditions. If they are written as a list in braces, all of them must hold.
class Conditions {
public:
    enum Kind { All, Any };

    explicit(false) Conditions(std::initializer_list<Condition> list, Kind kind = All)
        : m_list(list), m_kind(kind) {}

    bool hold() const;
    void watch(QObject *receiver, const std::function<void()> &function) const;

private:
    std::vector<Condition> m_list;
    Kind m_kind;
};

} // namespace palvant::permissions
