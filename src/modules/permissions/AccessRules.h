#pragma once

#include "lib/records/Record.h"
#include "modules/permissions/model/PermissionVO.h"

#include <QPointer>

class QAction;
class QWidget;

namespace palvant::permissions {

class Condition;
class Conditions;

// Shows a control while the conditions hold: `allow(entry, {PermissionVO::CHAT_MODERATION})`. Nothing else
// may show or hide it.
void allow(QWidget *control, const Conditions &conditions);
void allow(QAction *entry, const Conditions &conditions);

// For all else: tells whether the conditions hold, at once and within each change, until the receiver ends.
// `follow(board, {PermissionVO::SHARE_DRAWING}, &BoardView::setDrawing)`
void follow(QObject *receiver, const Conditions &conditions, std::function<void(bool)> function);
template<class Receiver, class Class, class Result>
void follow(Receiver *receiver, const Conditions &conditions, Result (Class::*function)(bool)) {
    follow(receiver, conditions, [=](bool hold) { (receiver->*function)(hold); });
}

// For a single moment.
bool isAllowed(const Conditions &conditions);

// One of several is enough: `allow(camera, anyOf({PermissionVO::SHARE_DESKTOP, model.isOpen}))`
Conditions anyOf(std::initializer_list<Condition> conditions);

// A right of the participant, by its name, or a flag of a model. It doesn't hold while the server has not
// sent the right, nor after the end of the model.
class Condition {
public:
    explicit(false) Condition(const QString &right);
    explicit(false) Condition(const FieldBase &flag) : m_model(flag.record()), m_flag(&flag) {}

    bool holds() const;
    // Runs the function after every change that may matter, until the receiver ends.
    void watch(QObject *receiver, const std::function<void()> &function) const;

private:
    QPointer<const Record> m_model;
    const FieldBase *m_flag = nullptr;
    QString m_right;
};

// A braced list asks for all that it names.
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
