#include "gallery/Gallery.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ChooserActionBar.h"
#include "platform/widgets/ClickableContainer.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/RoundedTextInput.h"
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
    grid->addWidget(list, 0, 3, 4, 1);
    grid->addWidget(named(new QPlainTextEdit("Two lines\nof a message"), "Message"), 4, 3);
    return page;
}

PICTURE(form) {
    const bool russian = scene.language == "ru";
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->addWidget(new Label("title", russian ? "Расскажите о себе" : "Tell us about yourself"));
    auto *container = new Panel("personalDataContainer");
    auto *grid = new QGridLayout(container);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(dp(theme::margin));
    column->addWidget(container);
    column->addStretch();

    auto *name = new RoundedTextInput;
    name->setText(russian ? "Константин Константинопольский-Заболоцкий" : "Ada Lovelace");
    auto *nameItem = new FormItem(russian ? "Имя" : "Name", name);
    nameItem->setRequired(true);
    auto *mail = new RoundedTextInput;
    auto *mailItem = new FormItem(russian ? "Электронная почта" : "E-mail", mail);
    mailItem->setRequired(true);
    markError(mail, russian ? "Это поле нужно заполнить." : "This field is required.");
    auto *city = new RoundedTextInput(russian ? "Необязательно" : "Optional");
    auto *company = new RoundedTextInput;
    company->setText("Palvant");
    auto *companyItem = new FormItem(russian ? "Организация" : "Company", company);
    companyItem->setEnabled(false);
    grid->addWidget(nameItem, 0, 0, Qt::AlignTop);
    grid->addWidget(mailItem, 0, 1, Qt::AlignTop);
    grid->addWidget(new FormItem(russian ? "Город" : "City", city), 1, 0, Qt::AlignTop);
    grid->addWidget(companyItem, 1, 1, Qt::AlignTop);
    return page;
}

PICTURE(settingsRows) {
    const bool russian = scene.language == "ru";
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->setSpacing(0);
    const auto add = [&](const QString &picture, const QString &title, const QString &value) {
        auto *row = new SettingsRow(picture);
        row->setTitle(title);
        row->setValue(value);
        column->addWidget(row);
        return row;
    };
    add("server", russian ? "Адрес сервера" : "Server address",
        "https://meetings.example.org/a/very/long/path/that/does/not/fit/into/this/row/at/all/on/any/phone/"
        "m");
    add("camera", russian ? "Камера" : "Camera", russian ? "Фронтальная" : "Front")->setDown(true);
    add("language", russian ? "Язык" : "Language", russian ? "Русский" : "English")->setEnabled(false);
    add("privacy", russian ? "Политика конфиденциальности" : "Privacy policy", {});
    column->addStretch();
    return page;
}

PICTURE(chooserBar) {
    const bool russian = scene.language == "ru";
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->setContentsMargins(0, 0, 0, 0);
    auto *bar = new ChooserActionBar;
    for (const auto &[picture, text] : {std::pair{"share", russian ? "Материалы" : "Content"},
                                        {"chat", russian ? "Чат" : "Chat"},
                                        {"people", russian ? "Участники" : "People"}}) {
        auto *button = new Button("tabButton", text);
        button->setPicture(picture);
        bar->addButton(button);
    }
    bar->setSelectedIndex(1);
    column->addWidget(bar);

    auto *images = new QHBoxLayout;
    images->setSpacing(dp(theme::margin));
    for (const char *style : {"mic_onIco", "cam_offIco", "desk_onIco", "defaultAvatar", "logo"})
        images->addWidget(new ImageEX(style));
    images->addStretch();
    column->addStretch();
    column->addLayout(images);
    column->addStretch();
    return page;
}
