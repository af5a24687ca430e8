#pragma once

#include "platform/widgets/PopUp.h"

#include <QTimer>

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

// The message box of the program. It closes when the participant has answered it:
//
//     AlertEX::show({.message = "Clear all?",
//                    .buttons = AlertEX::OK | AlertEX::CANCEL,
//                    .okHandler = [] { clear(); }});
//
// The code that opened the box can also take it down with close(), which calls none of the handlers. The same
// happens when the participant leaves the room, and when another box with the same message opens.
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
    bool handleBack() override;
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
    void takeKeyboard() override;
    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    explicit AlertEX(const Alert &alert);

    void updateAccessibleTexts();
    Button *buttonOf(Flag flag) const;
    // The button of the box if it has only one, otherwise a null pointer.
    Button *onlyButton() const;
    void answer(Flag flag);
    void closeAlert(Flag flag);
    void keyDown(const KeyboardEvent &event);
    void comeIntoSight();
    bool takesAnswers() const;
    bool canCancel() const;

    const std::shared_ptr<const Alert> m_alert;
    QTimer m_firstMoment;
    bool m_answered = false;
    PressCapture *m_drag;
};

Q_DECLARE_OPERATORS_FOR_FLAGS(AlertEX::Flags)

// What a message box shows, and what happens when it is answered.
struct Alert {
    QString message = {}; // our own markup; values in it must be escaped
    QString title = {};   // plain text
    bool modal = true;
    // The box doesn't answer what the participant has just done: the program or others ask something, a
    // device fails, or a server answers when the participant has gone on with something else. If they could
    // only wait for the answer, the box doesn't come by itself.
    //
    // What is pressed in the first half second after such a box has come into sight was meant for something
    // else, so it isn't an answer. What is typed still goes where it was meant to go, until the participant
    // pauses for half a second.
    bool comesByItself = false;
    // A new box closes an older one of the same kind, even if their texts name different people. Without a
    // kind, it closes an older one with the same title and message.
    QString kind = {};

    // A box without buttons stays until the code that opened it calls close(). If there is only one button,
    // Enter presses it. In a question that Escape cancels, Enter presses the highlighted button.
    //
    // Escape, and the back key of a phone, press "Cancel" in a question that doesn't come by itself. They
    // also close a box with one button and no input, unless it comes by itself and has an okHandler. When
    // they do, closeHandler gets CANCEL if there is a cancelHandler, otherwise OK, and no other handler is
    // called.
    AlertEX::Flags buttons = AlertEX::OK;
    std::optional<QString> okLabel = {}, noLabel = {}, cancelLabel = {}; // in place of the usual labels
    AlertEX::Flag nextStep = AlertEX::OK;                                // the highlighted button
    std::optional<AlertEX::Flag> focused = {};                           // the button with the keyboard focus

    // If this is set, the box has an input, which holds this text at first. `prompt` shows while the input is
    // empty.
    std::optional<QString> request = {};
    QString prompt = {};
    bool isTextNeeded = false; // while there is only blank space in the input, OK can't be pressed

    // closeHandler is called first, with the pressed button. Then the box closes, and the button's own
    // handler is called. The handler of OK can take the text of the input.
    std::function<void(AlertEX::Flag)> closeHandler = {};
    std::variant<std::function<void()>, std::function<void(const QString &)>> okHandler = {};
    std::function<void()> noHandler = {}, cancelHandler = {};

    QString iconType = {}; // a type from AlertIconsManager
    bool isDraggable = true;
};

} // namespace palvant
