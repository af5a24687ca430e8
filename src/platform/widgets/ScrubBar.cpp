#include "platform/widgets/ScrubBar.h"

#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <cmath>

namespace palvant {

namespace {

// NaN and infinity become 0. Times beyond any film are cut off.
int toMilliseconds(double seconds) {
    constexpr double kMost = 1e6;
    return std::isfinite(seconds) ? int(std::lround(std::clamp(seconds, 0., kMost) * 1000)) : 0;
}

} // namespace

QString clockTime(double seconds, bool hasHours) {
    const int whole = int(std::floor(toMilliseconds(seconds) / 1000. + 0.5));
    const QString rest = QString::number(whole % 60).rightJustified(2, '0');
    const int minutes = whole / 60;
    if (minutes < 60 || !hasHours)
        return QString::number(minutes) + ':' + rest;
    return QString::number(minutes / 60) + ':' + QString::number(minutes % 60).rightJustified(2, '0') + ':' +
           rest;
}

ScrubBar::ScrubBar(QWidget *parent)
    : QSlider(Qt::Horizontal, parent), m_timeText([](double seconds) { return clockTime(seconds, false); }) {
    setRange(0, 0);
    setSingleStep(5'000);
    setPageStep(30'000);
    setTracking(false); // the video seeks when the handle is let go
    setMinimumWidth(dp(2 * theme::touch));
    connect(this, &QSlider::valueChanged, this, [this] {
        if (!m_isHeld)
            emit sought(time());
    });
    connect(this, &QSlider::sliderPressed, this, &ScrubBar::showTip);
    connect(this, &QSlider::sliderMoved, this, &ScrubBar::showTip);
    connect(this, &QSlider::sliderReleased, this, [this] { delete m_tip; });
    applyAllowed();
}

void ScrubBar::setTime(double seconds) {
    const QSignalBlocker silence(this);
    if (!m_isHeld)
        setValue(toMilliseconds(seconds));
}

void ScrubBar::setLength(double seconds) {
    const QSignalBlocker silence(this);
    setMaximum(toMilliseconds(seconds));
    applyAllowed();
}

void ScrubBar::setLoaded(double ratio) {
    ratio = std::isfinite(ratio) ? std::clamp(ratio, 0., 1.) : 0;
    if (std::exchange(m_loaded, ratio) != ratio)
        update();
}

void ScrubBar::setAllowed(bool allowed) {
    m_isAllowed = allowed;
    applyAllowed();
}

void ScrubBar::applyAllowed() {
    setEnabled(m_isAllowed && maximum() > 0);
}

void ScrubBar::showTimes(QString (*timeText)(double seconds)) {
    m_timeText = timeText;
    setMouseTracking(true);
}

void ScrubBar::showTip() {
    QStyleOptionSlider option;
    initStyleOption(&option);
    showTipAt(style()->subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, this).center().x(),
              sliderPosition());
}

void ScrubBar::showTipAt(int x, int time) {
    if (!m_tip) {
        m_tip = new Panel("tip", window());
        // When the mouse goes from the bar onto the tip, Qt would tell the bar, which deletes the tip, and
        // then the tip.
        m_tip->setAttribute(Qt::WA_TransparentForMouseEvents);
        auto *row = new QHBoxLayout(m_tip);
        row->setContentsMargins(dp(theme::gap), dp(theme::gapSmall), dp(theme::gap), dp(theme::gapSmall));
        row->addWidget(new Label("strong"));
    }
    m_tip->findChild<Label *>()->setText(m_timeText(time / 1000.));
    m_tip->adjustSize();
    QStyleOptionSlider option;
    initStyleOption(&option);
    const QRect handle = style()->subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, this);
    const QPoint top = mapTo(window(), QPoint(x, handle.top()));
    const int most = std::max(0, window()->width() - m_tip->width());
    m_tip->move(std::clamp(top.x() - m_tip->width() / 2, 0, most),
                top.y() - m_tip->height() - dp(theme::gapSmall));
    m_tip->show();
    m_tip->raise();
}

// A participant who may not seek sees no handle.
void ScrubBar::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    QStyleOptionSlider option;
    initStyleOption(&option);
    option.subControls = QStyle::SC_SliderGroove;
    option.subControls.setFlag(QStyle::SC_SliderHandle, isEnabled());
    option.state.setFlag(QStyle::State_Sunken, isSliderDown());
    style()->drawComplexControl(QStyle::CC_Slider, &option, &painter, this);
    if (m_loaded == 0)
        return;
    const QRect handle = style()->subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, this);
    const int end = handle.width() / 2 + int((width() - handle.width()) * m_loaded);
    if (handle.right() >= end)
        return;
    const int thick = dp(2 * theme::line);
    painter.fillRect(QRect(handle.right(), height() / 2 - thick / 2, end - handle.right(), thick),
                     theme::outline);
}

void ScrubBar::mousePressEvent(QMouseEvent *event) {
    m_isHeld = true;
    m_before = value();
    QSlider::mousePressEvent(event);
}

void ScrubBar::mouseReleaseEvent(QMouseEvent *event) {
    QSlider::mouseReleaseEvent(event);
    if (std::exchange(m_isHeld, false) && value() != m_before)
        emit sought(time());
}

void ScrubBar::mouseMoveEvent(QMouseEvent *event) {
    QSlider::mouseMoveEvent(event);
    if (!hasMouseTracking() || event->buttons())
        return;
    QStyleOptionSlider option;
    initStyleOption(&option);
    const int handle =
        style()->subControlRect(QStyle::CC_Slider, &option, QStyle::SC_SliderHandle, this).width();
    const int x = int(event->position().x());
    showTipAt(x, QStyle::sliderValueFromPosition(minimum(), maximum(), x - handle / 2, width() - handle));
}

void ScrubBar::leaveEvent(QEvent *event) {
    QSlider::leaveEvent(event);
    if (!isSliderDown())
        delete m_tip;
}

// The wheel never seeks: it scrolls what is around the bar.
void ScrubBar::wheelEvent(QWheelEvent *event) {
    event->ignore();
}

} // namespace palvant
