#include "desktop/chat/SmileyButton.h"

#include "lib/smileys/SmileysLibrary.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant {

static constexpr int columns = 6;

SmilesPanel::SmilesPanel() {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(theme::gap), dp(theme::gapSmall), dp(theme::gap), dp(theme::gapSmall));
    auto *grid = new QGridLayout;
    grid->setSpacing(dp(theme::gapSmall));
    auto *nameDisplay = new Label("caption");
    nameDisplay->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    column->addLayout(grid);
    column->addWidget(nameDisplay);
    static const QString prefix = "smileys/New";
    int count = 0;
    for (const SmileyVO &smiley : SmileysLibrary::smileysArray()) {
        const QString name = text("controls", "smile" + smiley.smileyClass.mid(prefix.size()));
        auto *tile = new ButtonWithIcon(smiley.smileyClass, name, nullptr, "smileyButton");
        tile->setToolTip({}); // the line says it
        tile->setProperty("line", name + "  " + smiley.input);
        tile->installEventFilter(this);
        connect(tile, &QAbstractButton::clicked, this, [this, code = smiley.input] { emit addSmiley(code); });
        grid->addWidget(tile, count / columns, count % columns);
        ++count;
    }
    setFocusPolicy(Qt::TabFocus);
    setFocusProxy(grid->itemAt(0)->widget());
}

bool SmilesPanel::eventFilter(QObject *object, QEvent *event) {
    auto *tile = static_cast<QWidget *>(object);
    auto *line = findChild<Label *>();
    switch (event->type()) {
    case QEvent::FocusIn:
        window()->setAttribute(Qt::WA_KeyboardFocusChange); // a menu is entered by the arrow keys
        [[fallthrough]];
    case QEvent::Enter:
        line->setText(tile->property("line").toString());
        break;
    case QEvent::Leave:
        line->setText({});
        break;
    case QEvent::KeyPress: {
        static const QHash<int, int> steps{
            {Qt::Key_Left, -1}, {Qt::Key_Right, 1}, {Qt::Key_Up, -columns}, {Qt::Key_Down, columns}};
        const QList<ButtonWithIcon *> tiles = findChildren<ButtonWithIcon *>();
        const int step = steps.value(static_cast<QKeyEvent *>(event)->key());
        if (auto *next = tiles.value(tiles.indexOf(tile) + step); step && next)
            next->setFocus(Qt::TabFocusReason);
        return step;
    }
    default:
        break;
    }
    return false;
}

SmileyButton::SmileyButton(QPlainTextEdit *inputArea, QWidget *parent)
    : ButtonWithIcon("emotion", palvant::text("controls", "smileys"), parent) {
    auto *menu = new QMenu(this);
    auto *panel = new SmilesPanel;
    addControl(menu, panel);
    openByButton(this, menu, Qt::AlignLeft | Qt::AlignTop);
    connect(panel, &SmilesPanel::addSmiley, this, [=, this](const QString &code) {
        closeMenus();
        inputArea->insertPlainText(code);
        inputArea->setFocus();
        emit addSmiley(code);
    });
}

} // namespace palvant
