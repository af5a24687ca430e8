#include "platform/widgets/PopUpLayer.h"

#include "platform/device/Device.h"
#include "platform/widgets/Shade.h"

#include <QAccessibleWidget>

namespace palvant {

static QList<PopUpLayer *> layers;

// Qt sends the second press of a double click twice, and widgets get only the second of these events.
static bool isPress(const QEvent *event) {
    return event->type() == QEvent::MouseButtonDblClick ||
           (event->type() == QEvent::MouseButtonPress &&
            !static_cast<const QMouseEvent *>(event)->flags().testFlag(Qt::MouseEventCreatedDoubleClick));
}

namespace {

class HeardPopUp : public QAccessibleWidget {
public:
    explicit HeardPopUp(PopUp *popUp) : QAccessibleWidget(popUp, popUp->role()) {}

    QAccessible::State state() const override {
        QAccessible::State state = QAccessibleWidget::state();
        state.modal = static_cast<PopUp *>(widget())->isModal();
        return state;
    }
};

// Describes the window, or the part of it that has the pop-ups, to screen readers: first the pop-ups,
// beginning with the topmost, then what lies under them. What a modal pop-up covers is left out.
class HeardWindow : public QAccessibleWidget {
public:
    explicit HeardWindow(PopUpLayer *layer)
        : QAccessibleWidget(layer->window(), QAccessible::Window), m_layer(layer) {}

    // Screen readers look for the active window among the windows, and fall silent if they don't find it.
    QAccessible::Role role() const override {
        return widget()->isWindow() ? QAccessible::Window : QAccessible::Client;
    }
    int childCount() const override { return int(children().size()); }
    QAccessibleInterface *child(int index) const override {
        return QAccessible::queryAccessibleInterface(children().value(index));
    }
    int indexOfChild(const QAccessibleInterface *child) const override {
        return int(children().indexOf(qobject_cast<QWidget *>(child->object())));
    }

private:
    QList<QWidget *> children() const {
        QList<QWidget *> found;
        if (!m_layer)
            return found;
        for (PopUp *popUp : m_layer->popUps())
            found.prepend(popUp);
        if (m_layer->topModal()) {
            found.removeIf([this](QWidget *popUp) { return !m_layer->isReachable(popUp); });
            return found;
        }
        for (QObject *object : m_layer->window()->children()) {
            auto *widget = qobject_cast<QWidget *>(object);
            if (widget && !widget->isWindow() && !found.contains(widget) && !qobject_cast<Shade *>(widget) &&
                !qobject_cast<Afterimage *>(widget) && !qobject_cast<PopUp *>(widget))
                found << widget;
        }
        return found;
    }

    QPointer<PopUpLayer> m_layer;
};

QAccessibleInterface *heard(const QString &, QObject *object) {
    if (auto *popUp = qobject_cast<PopUp *>(object))
        return new HeardPopUp(popUp);
    for (PopUpLayer *layer : layers) {
        if (layer->window() == object)
            return new HeardWindow(layer);
        if (layer->window()->window() == object)
            return new QAccessibleWidget(layer->window()->window(), QAccessible::Window);
    }
    return nullptr;
}

} // namespace

PopUpLayer::PopUpLayer(QWidget *window) : QObject(window), m_window(window) {
    layers << this;
    QAccessible::installFactory(heard);
    qApp->installEventFilter(this);
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget *, QWidget *now) { keepFocus(now); });
    connect(&Device::instance(), &Device::keyboardActivated, this, &PopUpLayer::place);
    connect(&Device::instance(), &Device::keyboardDeactivated, this, &PopUpLayer::place);
}

PopUpLayer::~PopUpLayer() {
    layers.removeOne(this);
}

PopUpLayer *PopUpLayer::of(const QWidget *widget) {
    for (PopUpLayer *layer : layers) {
        if (widget && (layer->m_window == widget || layer->m_window->isAncestorOf(widget)))
            return layer;
    }
    return layers.isEmpty() ? nullptr : layers.last();
}

void PopUpLayer::closeAllPopUps() {
    QList<QPointer<PopUp>> open;
    for (const PopUpLayer *layer : layers)
        open.append({layer->m_popUps.begin(), layer->m_popUps.end()});
    for (const auto &popUp : open) {
        if (popUp)
            popUp->close();
    }
}

void PopUpLayer::raise() {
    for (PopUp *popUp : m_popUps) {
        if (popUp->m_shade)
            popUp->m_shade->raise();
        popUp->raise();
    }
}

QRect PopUpLayer::area() const {
    return m_window->rect().adjusted(0, 0, 0, -Device::instance().keyboardHeight());
}

PopUp *PopUpLayer::topModal() const {
    const auto modal = std::find_if(m_popUps.rbegin(), m_popUps.rend(), std::mem_fn(&PopUp::isModal));
    return modal == m_popUps.rend() ? nullptr : *modal;
}

bool PopUpLayer::isReachable(const QWidget *widget) const {
    PopUp *const modal = topModal();
    if (!modal || !m_window->isAncestorOf(widget))
        return true;
    return std::any_of(m_popUps.begin() + m_popUps.indexOf(modal), m_popUps.end(),
                       [=](PopUp *popUp) { return popUp == widget || popUp->isAncestorOf(widget); });
}

void PopUpLayer::add(PopUp *popUp) {
    popUp->m_focusBefore = m_window->isAncestorOf(QApplication::focusWidget()) ? QApplication::focusWidget()
                                                                               : m_window->focusWidget();
    if (popUp->m_modal) {
        popUp->m_shade = new Shade(m_window);
        popUp->m_shade->show();
    }
    popUp->setParent(m_window);
    m_popUps << popUp;
    shade();
    popUp->fit();
    popUp->show();
    popUp->raise();
    if (popUp->m_modal)
        popUp->takeKeyboard();
    QAccessibleEvent event(popUp, popUp->role() == QAccessible::PopupMenu      ? QAccessible::PopupMenuStart
                                  : popUp->role() == QAccessible::AlertMessage ? QAccessible::Alert
                                                                               : QAccessible::DialogStart);
    QAccessible::updateAccessibility(&event);
}

void PopUpLayer::remove(PopUp *popUp) {
    m_popUps.removeOne(popUp);
    showOrder();
    const auto within = [popUp](QWidget *widget) {
        return widget && (widget == popUp || popUp->isAncestorOf(widget));
    };
    QWidget *const before = popUp->m_focusBefore;
    for (PopUp *other : m_popUps) {
        if (within(other->m_focusBefore))
            other->m_focusBefore = before;
    }
    if (within(QApplication::focusWidget())) {
        if (before && before->isVisibleTo(m_window) && isReachable(before))
            before->setFocus(Qt::PopupFocusReason);
        else if (PopUp *modal = topModal())
            modal->setFocus(Qt::PopupFocusReason);
        else
            QApplication::focusWidget()->clearFocus();
    }
}

// A pop-up on another one has a lighter edge.
void PopUpLayer::showOrder() {
    for (PopUp *popUp : m_popUps)
        popUp->update();
}

bool PopUpLayer::isOnAnother(const PopUp *popUp) const {
    return std::any_of(m_popUps.begin(), std::ranges::find(m_popUps, popUp), [popUp](const PopUp *other) {
        return other->geometry().intersects(popUp->geometry());
    });
}

// Only what lies under the topmost modal pop-up is dark.
void PopUpLayer::shade() {
    bool isDark = true;
    for (auto popUp = m_popUps.rbegin(); popUp != m_popUps.rend(); ++popUp) {
        if (Shade *shade = (*popUp)->m_shade)
            shade->setDark(std::exchange(isDark, false));
    }
}

// A widget that asks for the focus under a modal pop-up gets it when the pop-up closes.
void PopUpLayer::keepFocus(QWidget *now) {
    PopUp *const modal = topModal();
    if (!modal || !now || isReachable(now))
        return;
    modal->m_focusBefore = now;
    QWidget *const inside = modal->focusWidget();
    (inside ? inside : modal)->setFocus(Qt::PopupFocusReason);
}

void PopUpLayer::place() {
    for (PopUp *popUp : QList(m_popUps))
        popUp->fit();
}

void PopUpLayer::press(const QPoint &point) {
    const QWidget *const hit = m_window->childAt(point);
    QList<QPointer<PopUp>> outside;
    for (PopUp *popUp : QList(m_popUps)) {
        if (!isReachable(popUp))
            continue;
        if (hit != popUp && !popUp->isAncestorOf(hit)) {
            outside.prepend(popUp);
        } else if (!popUp->isModal()) {
            popUp->raise();
            m_popUps.append(m_popUps.takeAt(m_popUps.indexOf(popUp)));
            showOrder();
        }
    }
    for (const auto &popUp : outside) {
        if (popUp)
            emit popUp->pressedOutside(point);
    }
}

// Quick clicks in one place are all meant for what the first one has pressed. If that has gone, has moved or
// is covered now, the others would press what has come into its place: the next tab, or a button of a box.
bool PopUpLayer::isStrayClick(const QMouseEvent &press) {
    QWidget *const hit = m_window->window()->childAt(press.position().toPoint());
    const bool isQuick =
        press.timestamp() < m_lastPress + quint64(QApplication::doubleClickInterval()) &&
        (press.position() - m_pressPlace).manhattanLength() < QApplication::startDragDistance();
    m_lastPress = press.timestamp();
    if (isQuick)
        return hit != m_pressed;
    m_pressed = hit;
    m_pressPlace = press.position();
    return false;
}

bool PopUpLayer::eventFilter(QObject *object, QEvent *event) {
    if (object == m_window->window()->windowHandle() && isPress(event) &&
        isStrayClick(*static_cast<QMouseEvent *>(event)))
        return true;
    if (object == m_window && event->type() == QEvent::Resize) {
        for (Shade *shade : m_window->findChildren<Shade *>(Qt::FindDirectChildrenOnly))
            shade->resize(m_window->size());
        place();
    }
    // The window gets each press exactly once, no matter which widget gets it in the end.
    if (!m_popUps.isEmpty() && object == m_window->window()->windowHandle()) {
        if (event->type() == QEvent::TouchBegin)
            press(
                m_window->mapFromGlobal(static_cast<QTouchEvent *>(event)->points().first().globalPosition())
                    .toPoint());
        const auto *mouse =
            event->type() == QEvent::MouseButtonPress ? static_cast<QMouseEvent *>(event) : nullptr;
        if (mouse && mouse->source() == Qt::MouseEventNotSynthesized)
            press(m_window->mapFromGlobal(mouse->globalPosition()).toPoint());
    }
    return false;
}

} // namespace palvant
