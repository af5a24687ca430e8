#include "desktop/chat/SmileyButton.h"

#include "lib/smileys/SmileysLibrary.h"
#include "lib/texts/Resource.h"
#include "platform/device/Device.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant {

static constexpr int columns = 6;

namespace {

// A button with an emoticon. The picture moves while the mouse is over the button or the button has the
// focus.
class Smiley final : public ButtonWithIcon {
public:
    Smiley(const SmileyVO &smiley, const QString &name)
        : ButtonWithIcon({}, name, nullptr, "smileyButton"), m_picture(smiley.smileyClass) {
        setToolTip({}); // the line below the emoticons shows the name
        m_next.setSingleShot(true);
        m_next.setTimerType(Qt::PreciseTimer);
        connect(&m_next, &QTimer::timeout, this, [this] { showFrame(m_frame + 1); });
    }

protected:
    bool event(QEvent *event) override {
        switch (event->type()) {
        case QEvent::Enter:
        case QEvent::Leave:
        case QEvent::FocusIn:
        case QEvent::FocusOut:
            showFrame(0);
            break;
        default:
            break;
        }
        return ButtonWithIcon::event(event);
    }

    void paintEvent(QPaintEvent *event) override {
        ButtonWithIcon::paintEvent(event);
        const QRect place = QStyle::alignedRect({}, Qt::AlignCenter, side(), rect());
        QPainter(this).drawPixmap(place, frames().at(m_frame).picture);
    }

private:
    static QSize side() { return QSize(1, 1) * dp(theme::icon); }
    const QList<Frame> &frames() const { return movingPicture(m_picture, side(), devicePixelRatioF()); }

    void showFrame(qsizetype frame) {
        m_frame = frame % frames().size();
        const int begin = m_frame ? frames().at(m_frame - 1).end : 0;
        if ((underMouse() || hasFocus()) && !Device::instance().wantsLessMotion())
            m_next.start(frames().at(m_frame).end - begin);
        else
            m_next.stop();
        update();
    }

    const QString m_picture;
    qsizetype m_frame = 0;
    QTimer m_next;
};

} // namespace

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
        auto *tile = new Smiley(smiley, name);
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
        // In a menu, the arrow keys move the focus. Without this flag, the focus is drawn only after Tab.
        window()->setAttribute(Qt::WA_KeyboardFocusChange);
        [[fallthrough]];
    case QEvent::Enter:
        line->setText(tile->property("line").toString());
        break;
    case QEvent::Leave:
    case QEvent::Hide: // the menu has closed under the mouse, so no Leave comes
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
    : ButtonWithIcon("emotion", {}, parent) {
    auto *menu = new QMenu(this);
    openByButton(this, menu, Qt::AlignLeft | Qt::AlignTop);
    inEachLanguage(this, [=, this] {
        setTip(palvant::text("controls", "smileys"));
        clearMenu(menu);
        auto *panel = new SmilesPanel;
        addControl(menu, panel);
        connect(panel, &SmilesPanel::addSmiley, this, [=, this](const QString &code) {
            closeMenus();
            inputArea->insertPlainText(code);
            inputArea->setFocus();
            emit addSmiley(code);
        });
    });
}

} // namespace palvant
