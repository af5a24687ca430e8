#include "mobile/conference/VolumePopUp.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QSlider>

namespace palvant::mobile {

static constexpr int usualWidth = 800; // less in a narrow window

VolumePopUp::VolumePopUp(int volume) : slider(new QSlider(Qt::Horizontal)) {
    setMinimumWidth(dp(usualWidth));
    const QString title = text("mobile", "volume");
    setAccessibleName(title);
    slider->setAccessibleName(title);
    slider->setRange(0, 100);
    slider->setValue(volume);
    slider->setMinimumHeight(dp(theme::touch));
    auto *value = new Label("strong", QString::number(slider->value()));
    value->setFixedWidth(theme::widthOf("100", value->font()));
    value->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    connect(slider, &QSlider::valueChanged, value,
            [value](int volume) { value->setText(QString::number(volume)); });

    auto *okBtn = new Button("greenButton", text("mobile", "defaultOkLabel"));
    auto *cancelBtn = new Button("greyButton", text("mobile", "defaultCancelLabel"));
    connect(okBtn, &QAbstractButton::clicked, this, [this] { close(true, slider->value()); });
    connect(cancelBtn, &QAbstractButton::clicked, this, [this] { close(); });

    auto *choice = new QHBoxLayout;
    choice->setSpacing(dp(theme::gap));
    choice->addWidget(slider, 1);
    choice->addWidget(value);
    auto *btnGroup = new QHBoxLayout;
    btnGroup->setSpacing(dp(theme::gap));
    btnGroup->addWidget(cancelBtn);
    btnGroup->addWidget(okBtn);
    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::gap));
    column->addWidget(new Label("title", title));
    column->addLayout(choice);
    column->addLayout(btnGroup);
}

} // namespace palvant::mobile
