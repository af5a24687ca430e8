#include "lib/whiteboard/Stepper.h"

#include "platform/widgets/Button.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

Stepper::Stepper(Qt::Orientation orientation, int count, Paint paint)
    : m_count(count), m_paint(std::move(paint)), m_place(new QWidget) {
    const bool isRow = orientation == Qt::Horizontal;
    auto *line = new QBoxLayout(isRow ? QBoxLayout::LeftToRight : QBoxLayout::BottomToTop, this);
    line->setContentsMargins(0, 0, 0, 0);
    line->setSpacing(0);
    m_place->setMinimumWidth(dp(theme::touch));
    m_place->setFixedHeight(dp(theme::icon));
    const auto button = [this](const QString &picture, int way) {
        auto *button = new Button("borderlessButton");
        button->setPicture(picture);
        button->setFixedWidth(dp(theme::touch));
        button->setAutoRepeat(true);
        button->setFocusPolicy(Qt::TabFocus); // a tap leaves the focus, and so the keyboard, with the text
        connect(button, &QAbstractButton::clicked, this, [this, way] { step(way); });
        return button;
    };
    m_less = button("minus", -1);
    m_more = button("plus", 1);
    line->addWidget(m_less, 0, Qt::AlignCenter);
    line->addWidget(m_place);
    line->addWidget(m_more, 0, Qt::AlignCenter);
}

void Stepper::setValue(int value) {
    m_value = std::clamp(value, 0, m_count - 1);
    m_less->setEnabled(m_value > 0);
    m_more->setEnabled(m_value < m_count - 1);
    update();
}

void Stepper::setName(const QString &name) {
    setToolTip(name);
    m_less->setAccessibleName(name + " −");
    m_more->setAccessibleName(name + " +");
}

void Stepper::step(int way) {
    setValue(m_value + way);
    emit stepped(m_value);
}

void Stepper::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(theme::text);
    painter.setFont(theme::font(theme::Text::Caption));
    m_paint(painter, m_place->geometry(), m_value);
}

} // namespace palvant::whiteboard
