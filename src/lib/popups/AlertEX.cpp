#include "lib/popups/AlertEX.h"

#include "lib/log/Guard.h"
#include "lib/popups/AlertIconsManager.h"
#include "lib/popups/KeyboardManager.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/PressCapture.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr QSize smallest{352, 200};

namespace {

class Icon : public QWidget {
public:
    void setKind(const QString &kind) {
        m_outline = AlertIconsManager::getIconData(kind);
        // The outlines are drawn in the pixels of a computer, two of our own.
        m_outline = QTransform::fromScale(dp(2), dp(2)).map(m_outline);
        const QRectF bounds = m_outline.boundingRect();
        m_fill = QLinearGradient(0, 0, 0, bounds.height());
        m_fill.setColorAt(0, QColor(AlertIconsManager::getTopIconColor(kind)));
        m_fill.setColorAt(1, QColor(AlertIconsManager::getBottomIconColor(kind)));
        setFixedSize(bounds.size().toSize().expandedTo({dp(theme::icon), dp(theme::icon)}));
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.fillPath(m_outline, m_fill);
    }

private:
    QPainterPath m_outline;
    QLinearGradient m_fill;
};

} // namespace

AlertEX::AlertEX()
    : titleGroup(new QWidget), titleDisplay(new Label("title")), iconGroup(new Icon),
      messageDisplay(new RichText), requestInput(new RoundedTextInput), okButton(new Button("greenButton")),
      noButton(new Button("greyButton")), cancelButton(new Button("greyButton")),
      m_drag(new PressCapture(this)) {
    setMinimumSize(dp(smallest.width()), dp(smallest.height()));

    auto *titleRow = new QHBoxLayout(titleGroup);
    titleRow->setContentsMargins(0, 0, 0, 0);
    titleRow->addWidget(iconGroup);
    titleRow->addWidget(titleDisplay, 1);
    titleDisplay->setWordWrap(true);
    titleGroup->installEventFilter(this);

    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    for (Button *button : {cancelButton, noButton, okButton})
        buttons->addWidget(button);

    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::margin));
    column->addWidget(titleGroup);
    column->addWidget(messageDisplay, 1);
    column->addWidget(requestInput);
    column->addLayout(buttons);
    requestInput->hide();

    connect(okButton, &QAbstractButton::clicked, this, [this] { answer(OK); });
    connect(noButton, &QAbstractButton::clicked, this, [this] { answer(NO); });
    connect(cancelButton, &QAbstractButton::clicked, this, [this] { answer(CANCEL); });
    connect(requestInput, &QLineEdit::returnPressed, okButton, &QAbstractButton::click);
}

AlertEX *AlertEX::show(const QString &message, const QString &title, bool modal,
                       const CloseHandler &closeHandler, const std::optional<QStringList> &buttons,
                       const QString &defaultButtonFlag, const QString &iconType) {
    return present(new AlertEX, message, title, modal, closeHandler, buttons, defaultButtonFlag, iconType);
}

AlertEX *AlertEX::present(AlertEX *box, const QString &message, const QString &title, bool modal,
                          const CloseHandler &closeHandler, const std::optional<QStringList> &buttons,
                          const QString &defaultButtonFlag, const QString &iconType) {
    box->setTitle(title);
    box->setMessage(message);
    box->closeHandler = closeHandler;
    box->defaultButtonFlag = defaultButtonFlag;
    box->iconGroup->setVisible(!iconType.isEmpty());
    static_cast<Icon *>(box->iconGroup)->setKind(iconType);
    const QStringList flags = buttons.value_or(DEFAULT_BUTTONS_FLAGS);
    box->okButton->setVisible(flags.contains(OK));
    box->noButton->setVisible(flags.contains(NO));
    box->cancelButton->setVisible(flags.contains(CANCEL));
    box->setOkLabel(defaultOkLabel);
    box->setNoLabel(defaultNoLabel);
    box->setCancelLabel(defaultCancelLabel);
    whenCreated(box, [box] { box->created(); });
    box->open(nullptr, modal);
    return box;
}

QString AlertEX::title() const {
    return titleDisplay->text();
}

void AlertEX::setTitle(const QString &title) {
    titleDisplay->setText(title);
    titleDisplay->setVisible(!title.isEmpty());
    setMessage(m_message);
}

void AlertEX::setMessage(const QString &message) {
    m_message = message;
    messageDisplay->setMarkup(message);
    messageDisplay->setVisible(!message.isEmpty());
    const QString heard = messageDisplay->toPlainText();
    setAccessibleName(title().isEmpty() ? heard : title());
    setAccessibleDescription(heard);
    requestInput->setAccessibleName(accessibleName());
}

void AlertEX::setOkLabel(const QString &label) {
    okButton->setText(label);
}

void AlertEX::setNoLabel(const QString &label) {
    noButton->setText(label);
}

void AlertEX::setCancelLabel(const QString &label) {
    cancelButton->setText(label);
}

void AlertEX::setRequest(bool isRequest) {
    if (std::exchange(m_isRequest, isRequest) == isRequest)
        return;
    m_commit.mark();
    emit isRequestChanged(isRequest);
}

void AlertEX::setRequestMessage(const QString &text) {
    m_requestMessage = text;
    m_commit.mark();
}

void AlertEX::setTextAlign(const QString &align) {
    m_textAlign = align;
    m_commit.mark();
}

void AlertEX::setOkButtonStyle(const QString &styleName) {
    m_buttonStyles[okButton] = styleName;
    m_commit.mark();
}

void AlertEX::setNoButtonStyle(const QString &styleName) {
    m_buttonStyles[noButton] = styleName;
    m_commit.mark();
}

void AlertEX::setCancelButtonStyle(const QString &styleName) {
    m_buttonStyles[cancelButton] = styleName;
    m_commit.mark();
}

void AlertEX::commit() {
    if (!m_textAlign.isEmpty())
        messageDisplay->setTextAlignment(m_textAlign == "center"  ? Qt::AlignHCenter
                                         : m_textAlign == "right" ? Qt::AlignRight
                                                                  : Qt::AlignLeft);
    requestInput->setVisible(m_isRequest);
    // Once: what has been typed since stays.
    if (const auto text = std::exchange(m_requestMessage, {}))
        requestInput->setText(*text);
    for (const auto &[button, styleName] : std::exchange(m_buttonStyles, {}).asKeyValueRange())
        button->setStyleName(styleName);
}

void AlertEX::created() {
    const QHash<QString, Button *> buttons{{OK, okButton}, {NO, noButton}, {CANCEL, cancelButton}};
    if (Button *button = buttons.value(defaultButtonFlag); button && !button->isHidden()) {
        window()->setAttribute(Qt::WA_KeyboardFocusChange); // shows where it is
        button->setFocus(Qt::TabFocusReason);
    }
    if (isRequest())
        requestInput->invite();
    if (isOpen() && onlyButton())
        KeyboardManager::instance().subscribe(KeyboardEvent::KEY_DOWN, this, &AlertEX::keyDown);
}

Button *AlertEX::onlyButton() const {
    Button *only = nullptr;
    for (Button *button : {okButton, noButton, cancelButton}) {
        if (!button->isHidden() && std::exchange(only, button))
            return nullptr;
    }
    return only;
}

// A key that is still down is none for a box that it has opened.
void AlertEX::keyPressEvent(QKeyEvent *event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    Button *const button = onlyButton();
    if (isEnter && button && !event->isAutoRepeat())
        button->click();
    else
        PopUp::keyPressEvent(event);
}

void AlertEX::keyDown(const KeyboardEvent &event) {
    if (event.key != Qt::Key_Escape || !escClose || std::exchange(m_answered, true))
        return;
    closeAlert(cancelHandler ? CANCEL : OK);
}

void AlertEX::answer(const QString &flag) {
    if (!isOpen() || std::exchange(m_answered, true))
        return;
    const QPointer<AlertEX> alive(this);
    closeAlert(flag);
    if (!alive)
        return;
    guarded(u"AlertEX", [&] {
        if (flag == NO && noHandler)
            noHandler();
        if (flag == CANCEL && cancelHandler)
            cancelHandler();
        if (flag != OK)
            return;
        const QString typed = m_isRequest ? requestInput->text() : QString();
        if (const auto *plain = std::get_if<0>(&okHandler); plain && *plain)
            (*plain)();
        if (const auto *request = std::get_if<1>(&okHandler); request && *request)
            (*request)(typed);
    });
}

void AlertEX::closeAlert(const QString &flag) {
    const QPointer<AlertEX> alive(this);
    if (const CloseHandler handler = closeHandler)
        guarded(u"AlertEX", [&] { handler(flag); });
    if (alive)
        close();
}

void AlertEX::close(bool commit, const QVariant &data) {
    KeyboardManager::instance().unsubscribe(KeyboardEvent::KEY_DOWN, this, &AlertEX::keyDown);
    PopUp::close(commit, data);
}

// The title bar drags the box within the window.
bool AlertEX::eventFilter(QObject *object, QEvent *event) {
    if (object == titleGroup && event->type() == QEvent::MouseButtonPress && isDraggable) {
        const QPointF grip = static_cast<QMouseEvent *>(event)->globalPosition() - pos();
        m_drag->disconnect(this);
        connect(m_drag, &PressCapture::moved, this, [this, grip](const QPointF &point) {
            const QRect area = layer()->area();
            const QPoint wanted = (point - grip).toPoint();
            move(std::clamp(wanted.x(), 0, std::max(0, area.width() - width())),
                 std::clamp(wanted.y(), 0, std::max(0, area.height() - height())));
        });
        m_drag->start();
    }
    return PopUp::eventFilter(object, event);
}

} // namespace palvant
