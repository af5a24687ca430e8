#include "platform/widgets/desktop/ProgressBar.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/Words.h"

#include <QAccessible>

namespace palvant {

static constexpr int thick = 14;
static constexpr int shareHeight = 30;
static constexpr int growth = 300;

static void paintBar(QPainter &painter, const QRectF &track, double percent) {
    paintPanel(painter, track, theme::raised, theme::radiusSmall);
    // Paints a full bar and cuts it off, so that even a very short bar begins with round corners.
    painter.save();
    painter.setClipRect(QRectF(track.topLeft(), QSizeF(track.width() * percent / 100, track.height())));
    paintPanel(painter, track, theme::accent, theme::radiusSmall);
    painter.restore();
}

ProgressBar::ProgressBar(const QString &name, QWidget *parent) : QWidget(parent) {
    setAccessibleName(name);
    setFont(theme::font(theme::Text::Caption));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

double ProgressBar::percent() const {
    const double span = m_maximum - m_minimum;
    return span == 0 ? 0 : std::clamp((m_value - m_minimum) * 100 / span, 0., 100.);
}

void ProgressBar::setProgress(double value, double total) {
    if (!isEnabled() || std::isnan(value) || std::isnan(total))
        return;
    m_value = value;
    m_maximum = total;
    showProgress();
}

void ProgressBar::setRange(double minimum, double maximum) {
    if (std::isnan(minimum) || std::isnan(maximum))
        return;
    m_minimum = minimum;
    m_maximum = maximum;
    showProgress();
}

void ProgressBar::setValue(double value) {
    if (!std::isnan(value))
        setProgress(value, m_maximum);
}

void ProgressBar::setLabel(const std::optional<QString> &label) {
    m_label = label.value_or(word("label"));
    updateGeometry();
    showProgress();
}

QString ProgressBar::labelText() const {
    QString text = m_label;
    const auto fill = [&](const QString &place, const QString &value) {
        if (const qsizetype at = text.indexOf(place); at >= 0)
            text.replace(at, place.size(), value);
    };
    fill("%3", QString::number(int(percent())));
    fill("%%", "%");
    return text;
}

void ProgressBar::setLabelPlacement(LabelPlacement placement) {
    m_labelPlacement = placement;
    updateGeometry();
    update();
}

// Always as wide as with the number 100, so that the bar beside the label keeps its length.
QSize ProgressBar::labelSize() const {
    if (m_label.isEmpty())
        return {};
    const int digits =
        theme::widthOf("100", font()) - theme::widthOf(QString::number(int(percent())), font());
    return {theme::widthOf(labelText(), font()) + digits, fontMetrics().height()};
}

void ProgressBar::showProgress() {
    setAccessibleDescription(m_label.isEmpty() ? QString::number(int(percent())) + '%' : labelText());
    QAccessibleValueChangeEvent event(this, int(percent()));
    QAccessible::updateAccessibility(&event);
    update();
}

QSize ProgressBar::sizeHint() const {
    const int label = labelSize().height();
    const bool isApart = label && (m_labelPlacement == BOTTOM || m_labelPlacement == TOP);
    return {dp(400), isApart ? dp(thick) + dp(theme::gapSmall) + label : std::max(dp(thick), label)};
}

void ProgressBar::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    if (!isEnabled())
        painter.setOpacity(theme::disabledOpacity);
    const QSize label = labelSize();
    const int beside = label.isEmpty() ? 0 : label.width() + dp(theme::gap);
    QRect bar(0, (height() - dp(thick)) / 2, width(), dp(thick));
    Qt::Alignment place = Qt::AlignLeft | Qt::AlignVCenter;
    switch (m_labelPlacement) {
    case BOTTOM:
        bar.moveTop(0);
        place = Qt::AlignLeft | Qt::AlignBottom;
        break;
    case TOP:
        bar.moveBottom(height() - 1);
        place = Qt::AlignLeft | Qt::AlignTop;
        break;
    case LEFT:
        bar.setLeft(beside);
        break;
    case RIGHT:
        bar.setRight(width() - 1 - beside);
        place = Qt::AlignRight | Qt::AlignVCenter;
        break;
    case CENTER:
        bar = rect();
        place = Qt::AlignCenter;
        break;
    }
    paintBar(painter, bar, percent());
    const auto write = [&](const QColor &color, const QRect &where) {
        painter.setClipRect(where);
        painter.setPen(color);
        painter.drawText(rect(), place, labelText());
    };
    if (m_labelPlacement != CENTER)
        return write(theme::textMuted, rect());
    const int filled = int(width() * percent() / 100);
    write(theme::textOnAccent, {0, 0, filled, height()});
    write(theme::text, rect().adjusted(filled, 0, 0, 0));
}

PercentBar::PercentBar(QWidget *parent) : QWidget(parent) {
    setFont(theme::font(theme::Text::Caption));
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    m_shown.setDuration(growth);
    m_shown.setEasingCurve(QEasingCurve::OutCubic);
    connect(&m_shown, &QVariantAnimation::valueChanged, this, qOverload<>(&QWidget::update));
    setAnswers(0, 0);
}

void PercentBar::setAnswers(int currentAnswerNumber, int numberOfAnswers) {
    const bool isShare = numberOfAnswers > 0 && currentAnswerNumber <= numberOfAnswers;
    const double share = isShare ? currentAnswerNumber * 100. / numberOfAnswers : 0;
    m_percent = std::floor(share * 10 + 0.5) / 10;
    setAccessibleName(QString::number(m_percent) + '%');
    const double from = m_shown.currentValue().toDouble();
    m_shown.stop();
    m_shown.setStartValue(from);
    m_shown.setEndValue(share);
    m_shown.start();
    update(); // the bar doesn't move if it is there already
}

void PercentBar::setShowLabel(bool shown) {
    m_showLabel = shown;
    update();
}

QSize PercentBar::sizeHint() const {
    return {dp(300), std::max(dp(shareHeight), fontMetrics().height())};
}

void PercentBar::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const int label = m_showLabel ? theme::widthOf("100.0%", font()) + dp(theme::gap) : 0;
    const QRectF track(0, (height() - dp(thick)) / 2., width() - label, dp(thick));
    paintBar(painter, track, m_shown.currentValue().toDouble());
    painter.setPen(theme::text);
    if (m_showLabel)
        painter.drawText(rect(), Qt::AlignRight | Qt::AlignVCenter, QString::number(m_percent) + '%');
}

} // namespace palvant
