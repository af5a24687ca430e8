#include "platform/widgets/PopUp.h"

#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Shade.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

PopUp::PopUp() {
    setAttribute(Qt::WA_NoMousePropagation);
    hide();
}

PopUp::~PopUp() {
    closeShade();
    if (m_open && m_layer)
        m_layer->remove(this);
}

void PopUp::open(QWidget *owner, bool modal) {
    if (m_open)
        return;
    m_layer = PopUpLayer::of(owner);
    m_open = true;
    m_modal = modal;
    m_sizedByContent = !testAttribute(Qt::WA_Resized);
    m_least = minimumSize();
    if (!m_layer) {
        // There is no window that could show the pop-up.
        QMetaObject::invokeMethod(
            this, [this] { PopUp::close(); }, Qt::QueuedConnection);
        return;
    }
    m_layer->add(this);
    fadeIn();
    emit opened();
}

void PopUp::close(bool commit, const QVariant &data) {
    if (!m_open)
        return;
    m_open = false;
    closeShade();
    if (!m_layer) {
        finish(commit, data);
        return;
    }
    auto *afterimage = new Afterimage(this, m_entrance);
    connect(afterimage, &Afterimage::gone, this, [this, commit, data] { finish(commit, data); });
    m_layer->remove(this);
    hide();
}

bool PopUp::handleBack() {
    close();
    return true;
}

void PopUp::finish(bool commit, const QVariant &data) {
    const QPointer<PopUp> alive(this);
    emit closed(commit, data);
    if (alive)
        deleteLater();
}

PopUpLayer *PopUp::layer() const {
    return m_layer;
}

bool PopUp::isShaded() const {
    return m_shade;
}

void PopUp::closeShade() {
    if (!m_shade)
        return;
    m_shade->fadeOut();
    m_shade = nullptr;
    if (m_layer)
        m_layer->shade();
}

void PopUp::fadeIn() {
    auto *fading = new QGraphicsOpacityEffect(this);
    fading->setOpacity(0);
    setGraphicsEffect(fading);
    auto *coming = new QVariantAnimation(fading);
    coming->setStartValue(0.0);
    coming->setEndValue(1.0);
    coming->setDuration(theme::quick);
    connect(coming, &QVariantAnimation::valueChanged, this, [this, fading](const QVariant &strength) {
        fading->setOpacity(strength.toDouble());
        if (!m_entrance.isNull()) {
            updatePopUpPosition();
            move(pos() + m_entrance * (1 - strength.toDouble()));
        }
    });
    connect(coming, &QVariantAnimation::finished, this, [this] { setGraphicsEffect(nullptr); });
    coming->start();
}

void PopUp::fit() {
    if (std::exchange(m_fitting, true))
        return;
    if (m_sizedByContent) {
        const QSize room = m_layer->area().size().shrunkBy(QMargins() + dp(theme::gap));
        // The window may have become smaller than the least size of the pop-up.
        setMinimumSize(m_least.boundedTo(room));
        QSize size = sizeHint().expandedTo(minimumSize()).boundedTo(maximumSize()).boundedTo(room);
        if (hasHeightForWidth())
            size.setHeight(std::clamp(heightForWidth(size.width()), minimumHeight(), room.height()));
        resize(size);
    }
    updatePopUpPosition();
    m_fitting = false;
}

void PopUp::updatePopUpPosition() {
    QRect place(QPoint(), size());
    place.moveCenter(m_layer->area().center());
    move(place.topLeft());
}

bool PopUp::event(QEvent *event) {
    if (m_open && m_layer && (event->type() == QEvent::Move || event->type() == QEvent::Resize))
        m_layer->showOrder();
    if (m_open && m_layer && (event->type() == QEvent::LayoutRequest || event->type() == QEvent::Resize))
        fit();
    return QWidget::event(event);
}

void PopUp::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const bool isOnAnother = m_layer && m_layer->isOnAnother(this);
    paintPanel(painter, rect(), theme::surface, theme::radiusLarge,
               isOnAnother ? theme::outline : theme::divider);
}

bool PopUp::focusNextPrevChild(bool next) {
    if (!m_modal)
        return QWidget::focusNextPrevChild(next);
    QWidget *const from = isAncestorOf(QApplication::focusWidget()) ? QApplication::focusWidget() : this;
    const auto step = [next](QWidget *widget) {
        return next ? widget->nextInFocusChain() : widget->previousInFocusChain();
    };
    for (QWidget *widget = step(from); widget != from; widget = step(widget)) {
        const bool takesTab = widget->focusPolicy() & Qt::TabFocus && !widget->focusProxy();
        if (takesTab && isAncestorOf(widget) && widget->isVisibleTo(this) && widget->isEnabled()) {
            widget->setFocus(next ? Qt::TabFocusReason : Qt::BacktabFocusReason);
            break;
        }
    }
    return true;
}

} // namespace palvant
