#include "platform/widgets/HeardControls.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/desktop/ProgressBar.h"
#include "platform/widgets/desktop/TabBarExtended.h"

#include <QAccessibleWidget>
#include <QMenuBar>
#include <QToolButton>

namespace palvant {

namespace {

// When a screen reader presses a button, the button is clicked. Qt itself would only switch a toggle button
// on or off, without the signal clicked().
class HeardButton : public QAccessibleWidget {
public:
    explicit HeardButton(QAbstractButton *button)
        : QAccessibleWidget(button, qobject_cast<TabExtended *>(button) ? QAccessible::PageTab
                                    : !button->isCheckable()            ? QAccessible::Button
                                    : button->autoExclusive()           ? QAccessible::RadioButton
                                                                        : QAccessible::CheckBox) {}

    QString text(QAccessible::Text what) const override {
        const QString given = QAccessibleWidget::text(what);
        static const QRegularExpression shortcut("&(.)");
        return what == QAccessible::Name && given.isEmpty() ? button()->text().replace(shortcut, "\\1")
                                                            : given;
    }

    QAccessible::Role role() const override {
        return opensMenu()       ? QAccessible::ButtonMenu
               : namesNextStep() ? QAccessible::Button
                                 : QAccessibleWidget::role();
    }

    QAccessible::State state() const override {
        QAccessible::State state = QAccessibleWidget::state();
        state.checkable = hasState();
        state.checked = hasState() && button()->isChecked();
        state.pressed = button()->isDown();
        state.hasPopup = opensMenu();
        return state;
    }

    QStringList actionNames() const override {
        return QStringList(pressAction()) + QAccessibleWidget::actionNames();
    }
    void doAction(const QString &action) override {
        // The screen reader may know the button from before a modal pop-up came over it.
        const PopUpLayer *const layer = PopUpLayer::of(button());
        if (layer && !layer->isReachable(button()))
            return;
        if (action == pressAction())
            button()->click();
        else
            QAccessibleWidget::doAction(action);
    }

private:
    QAbstractButton *button() const { return static_cast<QAbstractButton *>(widget()); }
    bool opensMenu() const { return button()->property(screenreader::opensMenu).toBool(); }
    // "Hide the picture, on" would say the opposite of what is meant.
    bool namesNextStep() const { return button()->property(screenreader::namesNextStep).toBool(); }
    bool hasState() const { return button()->isCheckable() && !opensMenu() && !namesNextStep(); }
};

// An image without a name only repeats the text beside it, so screen readers skip it.
class HeardImage : public QAccessibleWidget {
public:
    explicit HeardImage(ImageEX *image) : QAccessibleWidget(image, QAccessible::Graphic) {}

    QAccessible::State state() const override {
        QAccessible::State state = QAccessibleWidget::state();
        state.invisible |= widget()->accessibleName().isEmpty();
        return state;
    }
};

class HeardProgress final : public QAccessibleWidget, public QAccessibleValueInterface {
public:
    explicit HeardProgress(ProgressBar *bar) : QAccessibleWidget(bar, QAccessible::ProgressBar) {}

    void *interface_cast(QAccessible::InterfaceType type) override {
        return type == QAccessible::ValueInterface ? static_cast<QAccessibleValueInterface *>(this)
                                                   : QAccessibleWidget::interface_cast(type);
    }
    QVariant currentValue() const override { return int(static_cast<ProgressBar *>(widget())->percent()); }
    void setCurrentValue(const QVariant &) override {}
    QVariant minimumValue() const override { return 0; }
    QVariant maximumValue() const override { return 100; }
    QVariant minimumStepSize() const override { return 1; }
};

QAccessibleInterface *describe(const QString &, QObject *object) {
    if (auto *bar = qobject_cast<ProgressBar *>(object))
        return new HeardProgress(bar);
    if (auto *image = qobject_cast<ImageEX *>(object))
        return new HeardImage(image);
    if (auto *button = qobject_cast<QAbstractButton *>(object);
        button && !qobject_cast<QToolButton *>(object))
        return new HeardButton(button);
    // A screen reader reads a notification when it appears, wherever the keyboard is.
    if (auto *widget = qobject_cast<QWidget *>(object);
        widget && widget->property(screenreader::isNews).toBool())
        return new QAccessibleWidget(widget, QAccessible::Notification);
    return nullptr;
}

QAccessible::UpdateHandler tellNext = nullptr;

// Qt sometimes says that a widget has the keyboard when it hasn't: a list whose current row changes, for
// example because a host shows another page, or a field that a message box has just covered. A screen reader
// would follow, and the next key would press a button that it no longer names: the camera's, perhaps. Menus
// have their own way.
void tell(QAccessibleEvent *event) {
    const auto *widget = qobject_cast<QWidget *>(event->object());
    if (event->type() == QAccessible::Focus && widget && !widget->hasFocus() &&
        !qobject_cast<const QMenu *>(widget) && !qobject_cast<const QMenuBar *>(widget))
        return;
    QAccessible::installUpdateHandler(tellNext); // by itself, Qt tells the screen reader
    QAccessible::updateAccessibility(event);
    QAccessible::installUpdateHandler(tell);
}

} // namespace

void hearControls() {
    QAccessible::installFactory(describe);
    if (const auto before = QAccessible::installUpdateHandler(tell); before != tell)
        tellNext = before;
}

} // namespace palvant
