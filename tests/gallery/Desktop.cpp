/*
 * Draws the widgets of the desktop client, from single controls to a room with several windows.
 * The pictures are put together from helpers: grid() shows the shared list of people, boxed() and
 * line() arrange widgets, and fill() gives the same entries to any menu and returns it. Widgets
 * belong to the page through layouts and parents; a menu that is only copied as an image has no
 * parent and is deleted along with the page.
 */
#include "desktop/chat/SmileyButton.h"
#include "gallery/Gallery.h"
#include "lib/popups/AlertEX.h"
#include "lib/records/Columns.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/ColorSwatcherPicker.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Panel.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/RichText.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/desktop/CheckboxGroup.h"
#include "platform/widgets/desktop/DataGrid.h"
#include "platform/widgets/desktop/DeviceLists.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/PanelClosable.h"
#include "platform/widgets/desktop/ProgressBar.h"
#include "platform/widgets/desktop/ResizableWindowsContainer.h"
#include "platform/widgets/desktop/ResizeTriangle.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QMenuBar>

using namespace palvant;

namespace {

class Person : public Record {
public:
    Person(const QString &name, const QString &role, int minutes) {
        // The parameters hide the fields of the same names, so the fields are reached through
        // `this`.
        this->name = name;
        this->role = role;
        this->minutes = minutes;
    }
    QString lineOfText() const override { return name; }

    // A field is given its record and its name. Its value is read by calling it, as in
    // person.name().
    Field<QString> name{this, "name"};
    Field<QString> role{this, "role"};
    Field<int> minutes{this, "minutes"};
};

// The people in the lists of these pictures.
ObservableList<Person> &people() {
    // Created at the first call and then shared by all pictures, so a change made by one would
    // show in the others. The application object is the parent and must exist before that call.
    static ObservableList<Person> *const all = [] {
        auto *list = new ObservableList<Person>(qApp);
        // Goes up by 7 for each person: 10, 17, 24 and so on. A multiple of 3 makes a host, so
        // Clara Weiss with 24 is the first. make_shared() takes the variable by reference, so the
        // constructor reads the raised value in whatever order the arguments are evaluated.
        int minutes = 3;
        for (const char *name :
             {"Anna Kuznetsova", "Boris Orlov", "Clara Weiss", "Denis Petrov", "Elena Smirnova",
              "Fyodor Ivanov", "Greta Lindholm", "Hugo Martin", "Irina Volkova", "Jonas Berg",
              "Ksenia Morozova", "Lev Sokolov", "Maria Popova", "Nikolai Fedorov"})
            list->append(
                std::make_shared<Person>(name, (minutes += 7) % 3 ? "Participant" : "Host", minutes));
        return list;
    }();
    return *all;
}

DataGrid *grid() {
    auto *view = new DataGrid("People");
    // The view is the parent of the model, which therefore goes with it.
    auto *columns = new Columns<Person>(people(), view);
    columns->add("Name", [](const Person &person) { return person.name(); });
    columns->add("Role", [](const Person &person) { return person.role(); });
    columns->add("Minutes", [](const Person &person) { return person.minutes(); });
    view->setModel(columns);
    // Sorting and choosing a row both work on the model, so they come after setModel(). The names
    // are listed in alphabetical order already, so row 3 is Denis Petrov.
    view->sortByColumn(0, Qt::AscendingOrder);
    view->setCurrentIndex(columns->index(3, 0));
    return view;
}

QWidget *boxed(const QString &title, std::initializer_list<QWidget *> content) {
    auto *box = new Panel("bar");
    auto *column = new QVBoxLayout(box);
    column->addWidget(new Label("strong", title));
    for (QWidget *widget : content)
        column->addWidget(widget);
    // Takes the spare height, so that the content stays at the top when a neighbour in the same
    // row of the grid is taller.
    column->addStretch();
    return box;
}

QWidget *line(std::initializer_list<QWidget *> content) {
    auto *box = new QWidget;
    auto *row = new QHBoxLayout(box);
    row->setContentsMargins(0, 0, 0, 0);
    for (QWidget *widget : content)
        row->addWidget(widget);
    // Takes the spare width, so that the widgets keep together at the left.
    row->addStretch();
    return box;
}

QMenu *fill(QMenu *menu) {
    menu->addAction(icon("mic", theme::text), "Microphone")->setShortcut(Qt::CTRL | Qt::Key_M);
    menu->addAction(icon("cam", theme::text), "Camera");
    menu->addSeparator();
    for (const char *choice : {"Everybody writes", "Hosts write", "Nobody writes"}) {
        QAction *action = menu->addAction(choice);
        action->setCheckable(true);
        // Checks the one choice that begins with H, "Hosts write".
        action->setChecked(choice[0] == 'H');
    }
    menu->addSeparator();
    menu->addMenu("Layouts")->addAction("Lecture");
    menu->addAction("Leave the room")->setEnabled(false);
    return menu;
}

} // namespace

DESKTOP_PICTURE(desktopControls) {
    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);

    auto *more = new Button("borderlessButton", "More");
    // The button is the parent of its menu and deletes it.
    openByButton(more, fill(new QMenu(more)));
    auto *off = new ButtonWithIcon("hand", "Raise your hand");
    off->setEnabled(false);
    auto *on = new ToggleButtonWithIcon("cam", "Camera");
    on->setSelected(true);
    auto *disabled = new Button("greyButton", "Disabled");
    disabled->setEnabled(false);
    grid->addWidget(boxed("Buttons", {line({new Button("greenButton", "Share"),
                                            new Button("greyButton", "Cancel"), disabled, more}),
                                      line({new ButtonWithIcon("mic", "Microphone"), on, off,
                                            new ButtonWithIcon("settings", "Settings")})}),
                    0, 0);

    auto *input = new RoundedTextInput("Name");
    auto *area = new TextAreaExtended(4);
    area->setPrompt("Message");
    area->setPlainText("Two lines\nof a message");
    auto *colour = new ColorSwatcherPicker;
    colour->setAccessibleName("Colour");
    colour->setSelectedColor(0xFF45CF9B);
    grid->addWidget(
        boxed("Texts", {input, area, line({new SmileyButton(area), colour}), new CamerasList("Camera")}), 0,
        1);

    // The chosen values are set before the boxes exist. They match the numbers given to Monday and
    // Tuesday below, while Wednesday has 3.
    auto *answers = new CheckboxGroup(page);
    answers->setSelectedValue({1, 2});
    grid->addWidget(
        boxed("Choices",
              {new CheckboxExtended("Monday", answers, 1), new CheckboxExtended("Tuesday", answers, 2),
               new CheckboxExtended("Wednesday", answers, 3), new QRadioButton("Morning")}),
        0, 2);

    // Makes bars that differ only in the label and its place, so that the placements can be
    // compared.
    const auto progress = [](const QString &label, ProgressBar::LabelPlacement placement) {
        auto *bar = new ProgressBar("Upload");
        bar->setLabel(label);
        bar->setLabelPlacement(placement);
        // 130 of 200 is 65 percent.
        bar->setProgress(130, 200);
        return bar;
    };
    auto *share = new PercentBar;
    share->setAnswers(1, 3);
    // Is given no answers, unlike the bar before it, and so shows the state in which it is
    // created.
    auto *none = new PercentBar;
    grid->addWidget(
        boxed("Progress", {progress("%3%% of the file has been sent", ProgressBar::BOTTOM),
                           progress("%3%%", ProgressBar::RIGHT), progress("%3%%", ProgressBar::LEFT),
                           progress("Sending: %3%%", ProgressBar::CENTER),
                           progress("Sending", ProgressBar::TOP), share, none}),
        1, 0);

    auto *files = new PanelClosable("Files", new Label("muted", "presentation.pdf"));
    files->addToHeader(new ButtonWithIcon("plus", "Add a file"));
    auto *folded = new PanelClosable("Shared", new QWidget);
    // Shows the panel closed, next to one that is open.
    folded->setCollapse(true);
    grid->addWidget(boxed("Panels", {files, folded}), 1, 1);

    auto *resized = boxed("Corner", {});
    // The box has only its title, so it needs a minimum height to leave room for the triangle in
    // its corner.
    resized->setMinimumHeight(100);
    (new ResizeTriangle(resized))->setVisible(true);
    grid->addWidget(resized, 1, 2);
    // Row 2 is empty and takes the spare height, so that the rows above do not grow apart.
    grid->setRowStretch(2, 1);
    return page;
}

DESKTOP_PICTURE(desktopTabs) {
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    // A short bar and a long one, to show what happens when the tabs need more room.
    for (const int count : {3, 16}) {
        auto *bar = new TabBarExtended("Chats");
        // Every third tab, from the first, is called "Chat" with its number, the others after
        // people. The remainder keeps the index inside the list of 14 names: tab 14 gets the name
        // at 0 again.
        for (int i = 0; i < count; ++i)
            bar->addTab(i % 3 ? people().at(i % people().size())->name() : QString("Chat %1").arg(i + 1));
        bar->setPlusButton("New chat");
        bar->tab(0)->setPicture("chat");
        bar->tab(0)->setCanClose(false);
        // This needs at least three tabs. With three it is also the last tab, which is marked
        // next; with 16 the marks are on two tabs, one near the start and one at the far end.
        bar->tab(2)->setNewMessage(true);
        bar->tab(count - 1)->setNewMessage(true);
        bar->setSelectedIndex(1);
        column->addWidget(bar);
    }
    column->addStretch();
    return page;
}

DESKTOP_PICTURE(desktopGrid) {
    return grid();
}

// Menus are windows of their own. Here they are drawn where they would open.
DESKTOP_PICTURE(desktopMenus) {
    auto *page = new QWidget;
    auto *bar = new QMenuBar(page);
    for (const char *title : {"Room", "View", "Help"})
        fill(bar->addMenu(title));
    // There is no layout on this page, so the bar and the parts below are placed by hand.
    bar->setGeometry(0, 0, 400, bar->sizeHint().height());
    auto *menu = fill(new QMenu);
    // Applies the style to the menu, which is never shown as a window, before an entry is made
    // active and the image is taken.
    menu->ensurePolished();
    // Highlights the second entry, "Camera".
    menu->setActiveAction(menu->actions().value(1));
    auto *shown = new QLabel(page);
    shown->setPixmap(menu->grab());
    shown->move(40, 60);
    auto *panel = new SmilesPanel;
    // Setting a parent this way clears the window flags, so the panel is drawn inside the page and
    // not as a window of its own.
    panel->setParent(page);
    panel->move(400, 60);
    // The menu has no parent, so this connection is what deletes it.
    QObject::connect(page, &QObject::destroyed, menu, &QObject::deleteLater);
    return page;
}

DESKTOP_PICTURE(desktopBox) {
    auto *page = new QWidget;
    // The layer is made first, because show() is given no page on which to open its box.
    new PopUpLayer(page);
    // Three buttons are asked for, but only two labels are given; the one for cancelling keeps its
    // default.
    AlertEX::show({.message = text("controlpanel", "messLeaveConferenceAndroid"),
                   .title = text("controlpanel", "headerLeaveConference"),
                   .buttons = AlertEX::OK | AlertEX::NO | AlertEX::CANCEL,
                   .okLabel = text("controlpanel", "messLeaveConferenceOkButton"),
                   .noLabel = text("controlpanel", "messLeaveConferenceNoButton")});
    return page;
}

DESKTOP_PICTURE(desktopWindows) {
    auto *room = new ResizableWindowsContainer;
    room->setWindowsChangeable(true);
    const auto add = [&](const QString &title, double x, double y, double width, double height,
                         QWidget *content) {
        auto *window = new ResizableWindow(title);
        window->setContent(content);
        // The state is set before the window joins the container, so the window arrives with its
        // place and size.
        window->state.update(x, y, width, height);
        room->add(window);
        return window;
    };
    // The first three windows divide an area of 100 by 100: 70 in width for the content, and the
    // other 30 shared by two windows of half the height.
    add("Shared content", 0, 0, 70, 100, new QWidget);
    add("Participants", 70, 0, 30, 50, grid());
    auto *chat = add("Chat", 70, 50, 30, 50, new RichText("Good morning! The slides are in the files."));
    auto *settings = new ButtonWithIcon("settings", "Settings", nullptr, "windowButton");
    chat->addButton(settings);
    // This window spans 30 to 60 across and 30 to 70 down, so it lies over the shared content and
    // has to stay in front of it.
    add("Poll", 30, 30, 30, 40, new RichText("Which day suits you?"))->alwaysOnTop = true;
    return room;
}
