#include "gallery/Gallery.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

using namespace palvant;

static const QStringList looks{"greenButton",       "greyButton",       "blueButton",
                               "roundedGreyButton", "borderlessButton", "resourceButton"};

PICTURE(buttons) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    int row = 0;
    for (const QString &look : looks) {
        int column = 0;
        const auto add = [&](const QString &text, const QString &picture, auto &&state) {
            auto *button = new SimpleToggleButton(look, text);
            button->setPicture(picture);
            button->setAccessibleName(look);
            state(button);
            grid->addWidget(button, row, column++);
        };
        const QString text = scene.language == "ru" ? "Войти" : "Connect";
        add(text, {}, [](auto *) {});
        add(text, {}, [](auto *button) { button->setDown(true); });
        add(text, "mic", [](auto *button) { button->setSelected(true); });
        add(text, "mic", [](auto *button) {
            button->setSelected(true);
            button->setDown(true);
        });
        add(text, "mic_off", [](auto *button) { button->setEnabled(false); });
        add({}, "cam", [](auto *) {});
        add({}, "cam", [](auto *button) { button->setSelected(true); });
        ++row;
    }
    return page;
}

PICTURE(icons) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    grid->setContentsMargins(8, 8, 8, 8);
    grid->setSpacing(4);
    const QStringList files = QDir(":/assets/icons").entryList({"*.svg"});
    for (int i = 0; i < files.size(); ++i) {
        const QString name = files[i].chopped(4);
        auto *icon = new QLabel;
        icon->setPixmap(picture(name, theme::text, {24, 24}, page->devicePixelRatioF()));
        icon->setToolTip(name);
        icon->setAlignment(Qt::AlignCenter);
        grid->addWidget(icon, i / 11, i % 11);
    }
    return page;
}

PICTURE(stockWidgets) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    grid->setContentsMargins(16, 8, 16, 8);
    grid->setVerticalSpacing(4);
    const auto named = [](auto *widget, const QString &name) {
        widget->setAccessibleName(name);
        return widget;
    };
    for (int i = 0; i < 4; ++i) {
        auto *radio = new QRadioButton(i % 2 ? "Front camera" : "Back camera");
        auto *group = new QWidget;
        (new QVBoxLayout(group))->addWidget(radio);
        group->layout()->setContentsMargins(0, 0, 0, 0);
        radio->setChecked(i % 2);
        radio->setEnabled(i < 2);
        grid->addWidget(group, i, 0);
        auto *check = new QCheckBox("Show in list");
        check->setChecked(i % 2);
        check->setEnabled(i < 2);
        grid->addWidget(check, i, 1);
    }
    auto *slider = named(new QSlider(Qt::Horizontal), "Gain");
    slider->setValue(65);
    grid->addWidget(slider, 0, 2);
    auto *edit = named(new QLineEdit("Ada Lovelace"), "Name");
    grid->addWidget(edit, 1, 2);
    auto *empty = named(new QLineEdit, "Code");
    empty->setPlaceholderText("Room code");
    grid->addWidget(empty, 2, 2);
    auto *combo = named(new QComboBox, "Language");
    combo->addItems({"English", "Русский"});
    grid->addWidget(combo, 3, 2);
    grid->addWidget(named(new QSpinBox, "Minutes"), 4, 2);
    auto *progress = named(new QProgressBar, "Upload");
    progress->setValue(40);
    progress->setTextVisible(false);
    grid->addWidget(progress, 4, 1);
    grid->addWidget(new QPushButton("Stock button"), 4, 0);
    auto *list = named(new QListWidget, "People");
    for (int i = 0; i < 30; ++i)
        list->addItem(QString("Participant %1").arg(i + 1));
    list->setCurrentRow(1);
    grid->addWidget(list, 0, 3, 5, 1);
    return page;
}
