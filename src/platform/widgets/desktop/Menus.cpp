#include "platform/widgets/desktop/Menus.h"

#include "platform/widgets/HeardControls.h"

#include <QAbstractButton>
#include <QWidgetAction>

namespace palvant {

void openMenu(QMenu *menu, QWidget *at, Qt::Alignment edge) {
    const QRect target(at->mapToGlobal(QPoint()), at->size());
    const QRect screen = at->screen()->availableGeometry();
    const QSize size = menu->sizeHint();
    const int above = target.top() - screen.top(), below = screen.bottom() - target.bottom();
    const bool opensAbove = edge & Qt::AlignTop ? above >= size.height() || above > below
                                                : below < size.height() && above > below;
    menu->popup({edge & Qt::AlignRight ? target.right() + 1 - size.width() : target.left(),
                 opensAbove ? std::max(screen.top(), target.top() - size.height()) : target.bottom() + 1});
}

namespace {

// A press outside an open menu closes the menu, and Qt then repeats the press for the widget under the mouse.
// For the button of the menu it must not do so: the button would open the menu again.
class ButtonOfMenu : public QObject {
public:
    ButtonOfMenu(QAbstractButton *button, QMenu *menu) : QObject(menu), m_button(button) {
        menu->installEventFilter(this);
    }

    bool eventFilter(QObject *menu, QEvent *event) override {
        if (event->type() == QEvent::MouseButtonPress && m_button) {
            const QPoint point =
                m_button->mapFromGlobal(static_cast<QMouseEvent *>(event)->globalPosition()).toPoint();
            static_cast<QMenu *>(menu)->setAttribute(Qt::WA_NoMouseReplay, m_button->rect().contains(point));
        }
        return false;
    }

private:
    QPointer<QAbstractButton> m_button;
};

} // namespace

void openByButton(QAbstractButton *button, QMenu *menu, Qt::Alignment edge) {
    new ButtonOfMenu(button, menu);
    button->setCheckable(true);
    button->setProperty(screenreader::opensMenu, true);
    QObject::connect(button, &QAbstractButton::clicked, menu, [=] {
        if (menu->isVisible()) {
            menu->close();
        } else {
            openMenu(menu, button, edge);
            if (button->hasFocus()) { // a click leaves the keyboard where it is, so this was a key
                QKeyEvent toFirstEntry(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
                QCoreApplication::sendEvent(menu, &toFirstEntry);
            }
        }
        button->setChecked(menu->isVisible());
    });
    QObject::connect(menu, &QMenu::aboutToHide, button, [button] { button->setChecked(false); });
}

QAction *addControl(QMenu *menu, QWidget *control) {
    auto *entry = new QWidgetAction(menu);
    entry->setDefaultWidget(control);
    menu->addAction(entry);
    return entry;
}

void closeMenus() {
    while (QWidget *menu = QApplication::activePopupWidget()) {
        if (!menu->close())
            return;
    }
}

void clearMenu(QMenu *menu) {
    menu->clear();
    qDeleteAll(menu->findChildren<QMenu *>(Qt::FindDirectChildrenOnly));
}

QString plainLabel(QString text) {
    return text.replace('&', "&&");
}

} // namespace palvant
