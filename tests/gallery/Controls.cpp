/*
 * Draws the common widgets in their various states, from buttons and icons to forms, menus and
 * lists. Each picture builds one top widget and returns it; what lies inside belongs to it through
 * layouts and parents. Small local functions called add() create the repeated parts and place them
 * in the order of the calls. Focus and pop-up lists need a page that exists already, so that work
 * is left to whenCreated().
 */
#include "gallery/Gallery.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/phone/ChooserActionBar.h"
#include "platform/widgets/phone/ClickableContainer.h"

using namespace palvant;

// Each of these style names gives one row in the picture of the buttons.
static const QStringList looks{"greenButton", "greyButton", "blueButton", "roundedGreyButton",
                               "borderlessButton"};

PICTURE(buttons) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    int row = 0;
    for (const QString &look : looks) {
        int column = 0;
        // Puts the next button into the current row. `state` receives the button when text and
        // picture are set and changes what the case is about. The order of the calls is the order
        // of the columns: seven states for each of five looks.
        const auto add = [&](const QString &text, const QString &picture, auto &&state) {
            auto *button = new SimpleToggleButton(look, text);
            button->setPicture(picture);
            // The buttons with only a picture have no text that could serve as their name.
            button->setAccessibleName(look);
            state(button);
            grid->addWidget(button, row, column++);
        };
        // The qualifier is needed: the new variable already hides the function text() in its own
        // initializer.
        const QString text = palvant::text("mobile", "connect");
        add(text, {}, [](auto *) {});
        add(text, {}, [](auto *button) { button->setDown(true); });
        add(text, "mic", [](auto *button) { button->setSelected(true); });
        // Selected and pressed at once is a state of its own, next to either of them alone.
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
    // The entries come sorted by name, so a new icon moves all those after it by one place.
    const QStringList files = QDir(":/assets/icons").entryList({"*.svg"});
    for (int i = 0; i < files.size(); ++i) {
        // Cuts off the four characters of ".svg", so "mic.svg" becomes "mic".
        const QString name = files[i].chopped(4);
        auto *icon = new QLabel;
        // The ratio of the screen is passed on, so that the icon can be drawn with enough pixels
        // for it.
        icon->setPixmap(picture(name, theme::text, {24, 24}, page->devicePixelRatioF()));
        icon->setToolTip(name);
        icon->setAlignment(Qt::AlignCenter);
        // Eleven icons fill a row: number 25 goes to row 2, column 3.
        grid->addWidget(icon, i / 11, i % 11);
    }
    return page;
}

PICTURE(stockWidgets) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    grid->setContentsMargins(16, 8, 16, 8);
    grid->setVerticalSpacing(4);
    // Returns the widget with its own type, so that the call can be wrapped around `new` and the
    // result still has the methods of its class.
    const auto named = [](auto *widget, const QString &name) {
        widget->setAccessibleName(name);
        return widget;
    };
    // The four rows run through all pairs of states: off, on, off and disabled, on and disabled.
    for (int i = 0; i < 4; ++i) {
        auto *radio = new QRadioButton(i % 2 ? "Front camera" : "Back camera");
        // Radio buttons with the same parent exclude one another. Each gets a parent of its own
        // here; otherwise checking the one with i = 3 would uncheck the one with i = 1.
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
    empty->setPlaceholderText("Meeting code");
    grid->addWidget(empty, 2, 2);
    auto *combo = named(new QComboBox, "Language");
    combo->addItems({"English", "Русский"});
    grid->addWidget(combo, 3, 2);
    grid->addWidget(named(new QSpinBox, "Minutes"), 4, 2);
    auto *progress = named(new QProgressBar, "Upload");
    // The range is left at Qt's default of 0 to 100, so this is 40 percent.
    progress->setValue(40);
    progress->setTextVisible(false);
    grid->addWidget(progress, 4, 1);
    grid->addWidget(new QPushButton("Stock button"), 4, 0);
    auto *list = named(new QListWidget, "People");
    for (int i = 0; i < 30; ++i)
        list->addItem(QString("Participant %1").arg(i + 1));
    list->setCurrentRow(1);
    // The list stands beside the rows 0 to 3 and spans all of them.
    grid->addWidget(list, 0, 3, 4, 1);
    grid->addWidget(named(new QPlainTextEdit("Two lines\nof a message"), "Message"), 4, 3);
    return page;
}

PICTURE(texts) {
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    for (const char *style : {"headline", "title", "strong", "", "muted", "caption", "errorTip"})
        column->addWidget(new Label(style, text("mobile", "responseError")));
    // The same text once more, now allowed to break into several lines, to compare with the single
    // lines above.
    auto *wrapped = new Label("muted", text("mobile", "responseError"));
    wrapped->setWordWrap(true);
    column->addWidget(wrapped);
    auto *icon = new ImageEX;
    icon->setSource(QApplication::windowIcon().pixmap(48));
    // The alignment keeps the icon at its own width; without it the layout would stretch the
    // widget across the column.
    column->addWidget(icon, 0, Qt::AlignLeft);
    column->addStretch();
    return page;
}

PICTURE(form) {
    const auto mobile = [](const QString &key) { return text("mobile", key); };
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->addWidget(new Label("title", mobile("authorizationTitle")));
    auto *container = new Panel("standartGroup");
    auto *grid = new QGridLayout(container);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(dp(theme::margin));
    column->addWidget(container);
    column->addStretch();

    const auto add = [&](const QString &label, const QString &value) {
        auto *input = new RoundedTextInput;
        input->setText(value);
        auto *item = new FormItem(mobile(label), input);
        // The count is read before the item is added, so the items fill two columns row by row: 0
        // goes to (0, 0), 1 to (0, 1), 2 to (1, 0).
        grid->addWidget(item, grid->count() / 2, grid->count() % 2, Qt::AlignTop);
        // Both parts are returned because some states belong to the item, such as being required,
        // and others to the input inside it, such as the prompt.
        return std::pair(item, input);
    };
    const auto [longOne, longInput] =
        add("code", "Константин Константинопольский-Заболоцкий, a name that does not fit");
    longOne->setRequired(true);
    // Makes the field show the beginning of the long name and not its end.
    longInput->setCursorPosition(0);
    const auto [faulty, faultyInput] = add("webinarPassword", {});
    // The field is required and has been left empty, which is the case that the message below
    // describes.
    faulty->setRequired(true);
    markError(faultyInput, text("controls", "requiredField"));
    add("language", {}).second->setPrompt(mobile("chooseLanguage"));
    add("serverAddress", "http://server.example/m").first->setEnabled(false);
    return page;
}

PICTURE(settingsRows) {
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->setSpacing(0);
    // Returns the row, so that a state can be set directly on the result.
    const auto add = [&](const QString &picture, const QString &title, const QString &value) {
        auto *row = new SettingsRow(picture);
        row->setTitle(text("mobile", title));
        row->setValue(value);
        column->addWidget(row);
        return row;
    };
    // The value has no spaces and is longer than a row, so it shows how the row deals with text
    // that does not fit.
    add("server", "serverAddress",
        "https://meetings.example.org/a/path/that/does/not/fit/on/any/phone/at/all/m");
    add("camera", "camera", text("mobile", "cameraFront"))->setDown(true);
    add("language", "language", "English")->setEnabled(false);
    add("privacy", "privacyPolicy", {});
    column->addStretch();
    return page;
}

PICTURE(chooserBar) {
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->setContentsMargins(0, 0, 0, 0);
    auto *bar = new ChooserActionBar;
    // The first pair fixes the type of the list, and the pairs in plain braces are converted to
    // it. Each holds the name of a picture and the key of a text.
    for (const auto &[picture, key] : {std::pair{"share", "share"}, {"chat", "chat"}, {"people", "users"}}) {
        auto *button = new Button("tabButton", text("mobile", key));
        button->setPicture(picture);
        bar->addButton(button);
    }
    // Selects the second button, "chat". The buttons have to be in the bar before an index can
    // refer to them.
    bar->setSelectedIndex(1);
    column->addWidget(bar);

    auto *images = new QHBoxLayout;
    images->setContentsMargins(dp(theme::margin), 0, dp(theme::margin), 0);
    images->setSpacing(dp(theme::margin));
    // These are names of styles and not of files: the style supplies the picture.
    for (const char *style : {"mic_onIco", "cam_offIco", "desk_onIco", "defaultAvatar", "logo"})
        images->addWidget(new ImageEX(style));
    images->addStretch();
    column->addStretch();
    column->addLayout(images);
    column->addStretch();
    return page;
}

// Shows a control that has the keyboard focus.
static QWidget *focused(QWidget *control) {
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->addStretch();
    column->addWidget(control);
    column->addStretch();
    // Focus is set only when the page exists as a window; earlier there is no active widget to
    // draw.
    whenCreated(page, [=] {
        // Qt sets this attribute itself when someone moves the focus by key. It is set by hand
        // here, because styles look at it to decide whether to draw the focus frame.
        page->setAttribute(Qt::WA_KeyboardFocusChange);
        control->setFocus(Qt::TabFocusReason);
    });
    return page;
}

PICTURE(focusedButton) {
    return focused(new Button("greenButton", text("mobile", "connect")));
}
PICTURE(focusedChoice) {
    return focused(new QRadioButton(text("mobile", "cameraFront")));
}
PICTURE(focusedRow) {
    auto *row = new SettingsRow("camera");
    row->setTitle(text("mobile", "camera"));
    return focused(row);
}
PICTURE(focusedSlider) {
    auto *slider = new QSlider(Qt::Horizontal);
    slider->setAccessibleName(text("mobile", "volume"));
    slider->setValue(65);
    return focused(slider);
}

PICTURE(menu) {
    auto *menu = new QMenu;
    menu->addAction(text("mobile", "settings"));
    // The action does nothing. It is there for its shortcut, which the menu shows beside the text.
    menu->addAction(text("mobile", "save"), QKeySequence::Save, [] {});
    menu->addSeparator();
    QAction *chosen = menu->addAction(text("mobile", "cameraFront"));
    chosen->setCheckable(true);
    chosen->setChecked(true);
    menu->addAction(text("mobile", "cameraBack"))->setCheckable(true);
    menu->addMenu(text("mobile", "language"))->addAction("English");
    menu->addAction(text("mobile", "exit"))->setEnabled(false);
    // Highlights the entry as if the pointer were on it, so one entry is checked and active at
    // once.
    menu->setActiveAction(chosen);
    return menu;
}

PICTURE(dropDown) {
    auto *page = new QWidget;
    // The box has a parent but no layout, so its place and size are set by hand below.
    auto *combo = new QComboBox(page);
    combo->setAccessibleName(text("mobile", "language"));
    combo->addItems({"English", "Русский", "Français"});
    combo->setCurrentIndex(1);
    whenCreated(page, [=] {
        combo->setGeometry(32, 32, 300, 43);
        // The list opens as a window of its own and would be missing from a picture of the page.
        // So it is opened, copied into a label below the box and closed again. The box ends at 32
        // + 43 = 75, and the label starts at 90.
        combo->showPopup();
        auto *open = new QLabel(page);
        open->setPixmap(combo->view()->window()->grab());
        open->move(32, 90);
        open->adjustSize();
        // A child that is added to a page already shown stays hidden until it is shown itself.
        open->show();
        combo->hidePopup();
    });
    return page;
}
