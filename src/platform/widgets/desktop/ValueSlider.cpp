#include "platform/widgets/desktop/ValueSlider.h"

#include "platform/widgets/Label.h"
#include "platform/widgets/Theme.h"

#include <QBoxLayout>
#include <QSlider>

namespace palvant {

ValueSlider::ValueSlider(Qt::Orientation orientation, int length, QWidget *parent)
    : QWidget(parent), m_slider(new QSlider(orientation)), m_value(new Label("caption")) {
    const bool isFlat = orientation == Qt::Horizontal;
    m_slider->setRange(0, 100);
    m_slider->setFixedSize(isFlat ? QSize(length, m_slider->sizeHint().height())
                                  : QSize(m_slider->sizeHint().width(), length));
    m_value->setAlignment(Qt::AlignCenter);
    m_value->setFixedWidth(theme::widthOf("100", m_value->font()));
    auto *line = new QBoxLayout(isFlat ? QBoxLayout::LeftToRight : QBoxLayout::BottomToTop, this);
    line->addWidget(m_slider, 0, Qt::AlignCenter);
    line->addWidget(m_value, 0, Qt::AlignCenter);
    connect(m_slider, &QSlider::valueChanged, this, [this](int value) {
        setValue(value);
        emit changed(value);
    });
}

void ValueSlider::setName(const QString &name) {
    m_slider->setAccessibleName(name);
}

void ValueSlider::setValue(int value) {
    const QSignalBlocker silent(m_slider);
    m_slider->setValue(value);
    m_value->setText(QString::number(m_slider->value()));
}

} // namespace palvant
