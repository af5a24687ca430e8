#include "desktop/controlpanel/DeviceSettingsView.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QRadioButton>
#include <QStackedWidget>

namespace palvant::desktop {

QWidget *DeviceSettingsView::makeModes(const QString &label, QComboBox *presets, const Preset *usual,
                                       QWidget *values, bool isManual) {
    m_isManual = isManual;
    auto *modes = new QWidget;
    auto *column = new QVBoxLayout(modes);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    auto *radio_standart = new QRadioButton(text("controlpanel", "modePreset"));
    auto *radio_extended = new QRadioButton(text("controlpanel", "modeManual"));
    auto *settingsModeStack = new QStackedWidget;
    for (QWidget *content : std::initializer_list<QWidget *>{new FormItem(label, presets), values}) {
        auto *page = new QWidget;
        auto *rows = new QVBoxLayout(page);
        rows->setContentsMargins(0, 0, 0, 0);
        rows->addWidget(content);
        rows->addStretch();
        settingsModeStack->addWidget(page);
    }
    settingsModeStack->setCurrentIndex(isManual);
    (isManual ? radio_extended : radio_standart)->setChecked(true);
    column->addWidget(radio_standart);
    column->addWidget(radio_extended);
    column->addWidget(settingsModeStack);
    column->addStretch();
    const int first = std::max(0, usual ? presets->findData(usual->name()) : 0);
    connect(radio_extended, &QAbstractButton::toggled, this, [=, this](bool isManual) {
        m_isManual = isManual;
        settingsModeStack->setCurrentIndex(isManual);
        if (!isManual && presets->currentIndex() < 0)
            presets->setCurrentIndex(first);
        emit changed();
    });
    return modes;
}

QComboBox *DeviceSettingsView::makeList(const QVariantList &values) {
    auto *list = new QComboBox;
    for (const QVariant &value : values)
        list->addItem(value.toString(), value);
    connect(list, &QComboBox::activated, this, [this, list] {
        if (accepts(list))
            emit changed();
    });
    return list;
}

void DeviceSettingsView::choose(QComboBox *list, const QVariant &value) {
    if (list->findData(value) < 0 && !value.toString().isEmpty()) {
        int place = 0;
        while (place < list->count() && list->itemData(place).toInt() < value.toInt())
            ++place;
        list->insertItem(place, value.toString(), value);
    }
    list->setCurrentIndex(list->findData(value));
}

QWidget *DeviceSettingsView::makeDefaultButton(const std::function<void()> &restore) {
    auto *button = new Button("borderlessButton", text("controlpanel", "btnSetDefault"));
    connect(button, &QAbstractButton::clicked, this, [this, restore] {
        restore();
        showValues();
        emit changed();
    });
    return button;
}

} // namespace palvant::desktop
