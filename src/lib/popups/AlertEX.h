#pragma once

#include "platform/widgets/PopUp.h"

#include <functional>
#include <variant>

namespace palvant {

class Button;
class KeyboardEvent;
class Label;
class PressCapture;
class RichText;
class RoundedTextInput;
struct Alert;

// The message box of the program, answered once, and gone:
//
//     AlertEX::show({.message = "Clear all?",
//                    .buttons = AlertEX::OK | AlertEX::CANCEL,
//                    .okHandler = [] { clear(); }});
//
// Its owner may take it down with close(), which calls none of the handlers. So does leaving the room, and
// a newer box that says the same.
class AlertEX final : public PopUp {
    Q_OBJECT

public:
    enum Flag { OK = 1, NO = 2, CANCEL = 4 };
    Q_DECLARE_FLAGS(Flags, Flag)

    static AlertEX *show(const Alert &alert);

    QString title() const;
    void setTitle(const QString &title);
    void setMessage(const QString &message);

    void close(bool commit = false, const QVariant &data = {}) override;
    QAccessible::Role role() const override { return QAccessible::AlertMessage; }

    QWidget *const titleGroup;
    Label *const titleDisplay;
    QWidget *const iconGroup;
    RichText *const messageDisplay;
    RoundedTextInput *const requestInput;
    Button *const okButton;
    Button *const noButton;
    Button *const cancelButton;

protected:
    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    explicit AlertEX(const Alert &alert);

    void tell();
    Button *buttonOf(Flag flag) const;
    // None when there are several.
    Button *onlyButton() const;
    void answer(Flag flag);
    void closeAlert(Flag flag);
    void keyDown(const KeyboardEvent &event);

    const std::shared_ptr<const Alert> m_alert;
    bool m_answered = false;
    PressCapture *m_drag;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(AlertEX::Flags)

// What a message box says, and what its answers do.
struct Alert {
    QString message = {}; // our own markup, in which filled-in values are escaped
    QString title = {};   // plain text
    bool modal = true;
    // Boxes of one kind say the same, whomever they name. Without it, those with the same message do.
    QString kind = {};

    // Without any the box stays until its owner closes it. Enter presses a single one.
    AlertEX::Flags buttons = AlertEX::OK;
    std::optional<QString> okLabel = {}, noLabel = {}, cancelLabel = {}; // in place of the usual ones
    AlertEX::Flag nextStep = AlertEX::OK;                                // the bright button
    std::optional<AlertEX::Flag> focused = {};                           // the one that the keyboard is on

    // A line to type in, with this text at first, and what it shows while it is empty.
    std::optional<QString> request = {};
    QString prompt = {};

    // Told first, of the button or key that closes the box. The button's own handler follows when the box has
    // closed; that of OK may take what was typed.
    std::function<void(AlertEX::Flag)> closeHandler = {};
    std::variant<std::function<void()>, std::function<void(const QString &)>> okHandler = {};
    std::function<void()> noHandler = {}, cancelHandler = {};

    QString iconType = {}; // of AlertIconsManager
    bool isDraggable = true;
    bool escClose = true; // where there is one button
};

} // namespace palvant
