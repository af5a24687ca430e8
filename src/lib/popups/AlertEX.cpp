#include "lib/popups/AlertEX.h"

#include "lib/log/Guard.h"
#include "lib/popups/AlertIconsManager.h"
#include "lib/popups/KeyboardManager.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ButtonRow.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/PressCapture.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

namespace palvant {

static constexpr int smallestWidth = 352;
static constexpr int firstMoment = 500; // milliseconds

namespace {

class Icon : public QWidget {
public:
    void setKind(const QString &kind) {
        m_outline = AlertIconsManager::getIconData(kind);
        // The outlines are in the pixels of a computer's screen. Each of them is two design pixels.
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

static QString label(const std::optional<QString> &own, const QString &key, const QString &plain) {
    return own ? *own : text("mobile", key).isEmpty() ? plain : text("mobile", key);
}

static QString meaning(const Alert &alert) {
    return alert.kind.isEmpty() ? alert.title + '\n' + alert.message : alert.kind;
}

AlertEX *AlertEX::show(const Alert &alert) {
    const PopUpLayer *layer = PopUpLayer::of();
    for (PopUp *popUp : layer ? layer->popUps() : QList<PopUp *>()) {
        auto *older = qobject_cast<AlertEX *>(popUp);
        if (older && meaning(*older->m_alert) == meaning(alert))
            older->close();
    }
    auto *box = new AlertEX(alert);
    box->comeIntoSight();
    box->open(nullptr, alert.modal);
    return box;
}

AlertEX::AlertEX(const Alert &alert)
    : titleGroup(new QWidget), titleDisplay(new Label("title")), iconGroup(new Icon),
      messageDisplay(new RichText(alert.message)), requestInput(new RoundedTextInput(alert.prompt)),
      okButton(new Button("greyButton", label(alert.okLabel, "defaultOkLabel", "Ok"))),
      noButton(new Button("greyButton", label(alert.noLabel, "defaultNoLabel", "No"))),
      cancelButton(new Button("greyButton", label(alert.cancelLabel, "defaultCancelLabel", "Cancel"))),
      m_alert(std::make_shared<const Alert>(alert)), m_drag(new PressCapture(this)) {
    setMinimumWidth(dp(smallestWidth));

    auto *titleRow = new QHBoxLayout(titleGroup);
    titleRow->setContentsMargins(0, 0, 0, 0);
    titleRow->addWidget(iconGroup);
    titleRow->addWidget(titleDisplay, 1);
    titleDisplay->setWordWrap(true);
    qApp->installEventFilter(this);
    iconGroup->setVisible(!alert.iconType.isEmpty());
    static_cast<Icon *>(iconGroup)->setKind(alert.iconType);

    // A finger scrolls the message, a mouse selects its text.
    if (theme::density() == theme::Density::Finger) {
        messageDisplay->setTextInteractionFlags(Qt::LinksAccessibleByMouse | Qt::LinksAccessibleByKeyboard);
        scrollByTouch(messageDisplay);
    }
    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::margin));
    column->addWidget(titleGroup);
    column->addWidget(messageDisplay, 1);
    column->addWidget(requestInput);
    auto *buttonsGroup = new QWidget;
    auto *buttons = new ButtonRow(buttonsGroup);
    buttons->setContentsMargins(0, 0, 0, 0);
    column->addWidget(buttonsGroup);
    buttonsGroup->setVisible(alert.buttons);
    for (const Flag flag : {CANCEL, NO, OK}) {
        Button *const button = buttonOf(flag);
        buttons->addWidget(button);
        button->setVisible(alert.buttons & flag);
        connect(button, &QAbstractButton::clicked, this, [this, flag] { answer(flag); });
    }
    buttonOf(alert.nextStep)->setStyleName("greenButton");

    if (alert.isTextNeeded) {
        okButton->setEnabled(false);
        connect(requestInput, &QLineEdit::textChanged, okButton,
                [this](const QString &typed) { okButton->setEnabled(!typed.trimmed().isEmpty()); });
    }
    requestInput->setVisible(alert.request.has_value());
    requestInput->setText(alert.request.value_or(QString()));
    connect(requestInput, &QLineEdit::returnPressed, okButton, &QAbstractButton::click);
    messageDisplay->setVisible(!alert.message.isEmpty());
    setTitle(alert.title);
    m_firstMoment.setSingleShot(true);
    connect(&m_firstMoment, &QTimer::timeout, this, [this] {
        setAttribute(Qt::WA_TransparentForMouseEvents, false);
        if (layer() && layer()->topModal() == this && !isAncestorOf(window()->focusWidget()))
            takeKeyboard();
    });

    whenCreated(this, [this] {
        if (m_alert->focused) {
            window()->setAttribute(Qt::WA_KeyboardFocusChange); // so that the focused button has a frame
            buttonOf(*m_alert->focused)->setFocus(Qt::TabFocusReason);
        }
        if (m_alert->request)
            requestInput->invite();
        if (isOpen())
            KeyboardManager::instance().subscribe(KeyboardEvent::KEY_DOWN, this, &AlertEX::keyDown);
    });
}

QString AlertEX::title() const {
    return titleDisplay->text();
}

void AlertEX::setTitle(const QString &title) {
    titleDisplay->setText(title);
    titleDisplay->setVisible(!title.isEmpty());
    titleGroup->setVisible(!title.isEmpty() || !iconGroup->isHidden());
    updateAccessibleTexts();
}

void AlertEX::setMessage(const QString &message) {
    messageDisplay->setMarkup(message);
    messageDisplay->setVisible(!message.isEmpty());
    updateAccessibleTexts();
}

void AlertEX::updateAccessibleTexts() {
    const QString heard = messageDisplay->toPlainText();
    setAccessibleName(title().isEmpty() ? heard : title());
    setAccessibleDescription(heard);
    requestInput->setAccessibleName(accessibleName());
}

Button *AlertEX::buttonOf(Flag flag) const {
    switch (flag) {
    case OK:
        return okButton;
    case NO:
        return noButton;
    case CANCEL:
        return cancelButton;
    }
    return nullptr;
}

Button *AlertEX::onlyButton() const {
    Button *only = nullptr;
    for (Button *button : {okButton, noButton, cancelButton}) {
        if (!button->isHidden() && std::exchange(only, button))
            return nullptr;
    }
    return only;
}

// --- When the box takes answers

// The participant sees the box, but can't have read it yet.
void AlertEX::comeIntoSight() {
    setAttribute(Qt::WA_TransparentForMouseEvents, m_alert->comesByItself);
    m_firstMoment.start(firstMoment);
}

bool AlertEX::takesAnswers() const {
    return !m_alert->comesByItself || !m_firstMoment.isActive();
}

void AlertEX::takeKeyboard() {
    if (takesAnswers())
        PopUp::takeKeyboard();
}

// Enter answers only if it is pressed for this box: not while the participant still holds the key that has
// opened it. A question has to be read first, and so does a box that comes by itself.
void AlertEX::keyPressEvent(QKeyEvent *event) {
    if (!event->text().isEmpty() && event->text().front().isPrint())
        comeIntoSight(); // the participant is still writing
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    Button *button = onlyButton();
    if (canCancel() && !m_firstMoment.isActive())
        button = buttonOf(m_alert->nextStep);
    if (isEnter && button && !event->isAutoRepeat())
        button->click();
    else
        PopUp::keyPressEvent(event);
}

void AlertEX::keyDown(const KeyboardEvent &event) {
    if (event.key == Qt::Key_Escape)
        handleBack();
}

// Whether the box asks about something that the participant has just done, and can take back.
bool AlertEX::canCancel() const {
    return !m_alert->comesByItself && !onlyButton() && !cancelButton->isHidden();
}

bool AlertEX::handleBack() {
    if (!takesAnswers())
        return true; // the key was meant for something else
    const bool leadsOn = std::visit([](const auto &handler) { return bool(handler); }, m_alert->okHandler);
    const bool isNotice = onlyButton() && !m_alert->request && !(m_alert->comesByItself && leadsOn);
    if (canCancel())
        answer(CANCEL);
    else if (isNotice && !std::exchange(m_answered, true))
        closeAlert(m_alert->cancelHandler ? CANCEL : OK);
    else
        return false;
    return true;
}

// --- The answer

void AlertEX::answer(Flag flag) {
    if (!isOpen() || !takesAnswers() || std::exchange(m_answered, true))
        return;
    const auto alert = m_alert; // the handlers are still needed if the box is deleted
    const QString typed = requestInput->text();
    const QPointer<AlertEX> alive(this);
    closeAlert(flag);
    if (!alive)
        return;
    const auto call = [](const auto &handler, const auto &...arguments) {
        if (handler)
            handler(arguments...);
    };
    guarded(u"AlertEX", [&] {
        if (flag == NO)
            call(alert->noHandler);
        else if (flag == CANCEL)
            call(alert->cancelHandler);
        else if (const auto *plain = std::get_if<0>(&alert->okHandler))
            call(*plain);
        else
            call(std::get<1>(alert->okHandler), typed);
    });
}

void AlertEX::closeAlert(Flag flag) {
    const QPointer<AlertEX> alive(this);
    const auto alert = m_alert;
    closeShade();
    if (alert->closeHandler)
        guarded(u"AlertEX", [&] { alert->closeHandler(flag); });
    if (alive)
        close();
}

void AlertEX::close(bool commit, const QVariant &data) {
    KeyboardManager::instance().unsubscribe(KeyboardEvent::KEY_DOWN, this, &AlertEX::keyDown);
    const bool hidesOthers = layer() && layer()->topModal() == this;
    PopUp::close(commit, data);
    if (auto *next = hidesOthers ? qobject_cast<AlertEX *>(layer()->topModal()) : nullptr)
        next->comeIntoSight();
}

bool AlertEX::eventFilter(QObject *object, QEvent *event) {
    // The participant is still typing below the box, perhaps on a soft keyboard.
    const bool isTyping = event->type() == QEvent::KeyPress || event->type() == QEvent::InputMethod;
    if (isTyping && !takesAnswers())
        m_firstMoment.start();
    // The box can be dragged by its title bar, but not out of the window.
    if (object == titleGroup && event->type() == QEvent::MouseButtonPress && m_alert->isDraggable) {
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
