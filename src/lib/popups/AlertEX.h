#pragma once

#include "platform/widgets/CommitPass.h"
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

// The message box of the program: opened by show(), answered once, and gone. The title is plain text, the
// message our own markup, in which filled-in values are escaped.
//
//     auto *box = AlertEX::show(text, title, true, {}, QStringList{AlertEX::OK, AlertEX::CANCEL});
//     box->okHandler = [] { leave(); };
//
// Its owner may take it down with close(), which calls none of the handlers.
class AlertEX : public PopUp {
    Q_OBJECT

public:
    static inline const QString OK = "ok";
    static inline const QString NO = "no";
    static inline const QString CANCEL = "cancel";
    static inline const QString NONE = "none";
    static inline const QString WITHOUT_BUTTONS = "withoutButtons";
    static inline const QStringList DEFAULT_BUTTONS_FLAGS{OK};

    // Of the boxes to come.
    static inline QString defaultOkLabel = "Ok";
    static inline QString defaultNoLabel = "No";
    static inline QString defaultCancelLabel = "Cancel";

    using CloseHandler = std::function<void(const QString &flag)>;
    // The second kind receives what was typed.
    using OkHandler = std::variant<std::function<void()>, std::function<void(const QString &)>>;

    // Without a list there is the OK button. The button of the default flag gets the focus. Where there is
    // only one, Enter presses it.
    static AlertEX *show(const QString &message, const QString &title = {}, bool modal = false,
                         const CloseHandler &closeHandler = {},
                         const std::optional<QStringList> &buttons = {},
                         const QString &defaultButtonFlag = {}, const QString &iconType = {});

    // Told first, of the button or key that closes the box. The button's own handler follows when the box
    // has closed.
    CloseHandler closeHandler;
    OkHandler okHandler;
    std::function<void()> noHandler;
    std::function<void()> cancelHandler;

    QString defaultButtonFlag;
    bool isDraggable = true;
    bool escClose = true; // where there is one button

    QString title() const;
    void setTitle(const QString &title);
    QString message() const { return m_message; }
    void setMessage(const QString &message);
    void setOkLabel(const QString &label);
    void setNoLabel(const QString &label);
    void setCancelLabel(const QString &label);

    // A line to type in, under the message. This and the rest apply in the next pass.
    bool isRequest() const { return m_isRequest; }
    void setRequest(bool isRequest);
    void setRequestMessage(const QString &text);
    void setTextAlign(const QString &align);
    void setOkButtonStyle(const QString &styleName);
    void setNoButtonStyle(const QString &styleName);
    void setCancelButtonStyle(const QString &styleName);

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

signals:
    void isRequestChanged(bool isRequest);

protected:
    AlertEX();

    // What show() does with a new box.
    static AlertEX *present(AlertEX *box, const QString &message, const QString &title, bool modal,
                            const CloseHandler &closeHandler, const std::optional<QStringList> &buttons,
                            const QString &defaultButtonFlag, const QString &iconType);

    virtual void closeAlert(const QString &flag);
    void keyPressEvent(QKeyEvent *event) override;
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void commit();
    void created();
    // None when there are several.
    Button *onlyButton() const;
    void answer(const QString &flag);
    void keyDown(const KeyboardEvent &event);

    QString m_message;
    bool m_isRequest = false;
    std::optional<QString> m_requestMessage;
    QString m_textAlign;
    QHash<Button *, QString> m_buttonStyles;
    bool m_answered = false;
    PressCapture *m_drag;
    CommitPass m_commit{this, [this] { commit(); }};
};

} // namespace palvant
