// Puts a test::User in front of a program that is started with LD_PRELOAD. It does what each line of the
// program's input says, and answers with one line. support/RealProgram.h is the other end.

#include "support/User.h"

#include <QComboBox>

#include <iostream>

using namespace palvant;

static QWidget *shownWindow() {
    const QWidgetList windows = QApplication::topLevelWidgets();
    const auto shown = std::ranges::find_if(windows, &QWidget::isVisible);
    return shown == windows.end() ? nullptr : *shown;
}

// The answer is empty if the control isn't there yet.
static QStringList carryOut(const QString &deed, const QString &name) {
    QWidget *window = shownWindow();
    if (!window)
        return {};
    const test::User user(*window);
    if (deed == "read")
        return user.texts();
    if (deed == "isLit") {
        const QWidget *button = user.find(name);
        return button && button->property("checked").toBool() ? QStringList("yes") : QStringList();
    }
    if (deed == "press") {
        QWidget *control = user.find(name);
        if (!control || !control->isEnabled() || !test::isReached(control))
            return {};
        test::tap(control);
        return {"done"};
    }
    QStringList entries;
    for (QComboBox *list : window->findChildren<QComboBox *>()) {
        if (!list->isVisible() || list->accessibleName() != name)
            continue;
        if (deed == "next")
            QTest::keyClick(list, Qt::Key_Down);
        for (int i = 0; i < list->count(); ++i)
            entries += list->itemText(i);
    }
    return entries;
}

static void listen() {
    auto *input = new QSocketNotifier(0, QSocketNotifier::Read, qApp);
    QObject::connect(input, &QSocketNotifier::activated, input, [input] {
        std::string line;
        if (!std::getline(std::cin, line))
            return input->setEnabled(false);
        const QString order = QString::fromStdString(line);
        const QStringList answer = carryOut(order.section(' ', 0, 0), order.section(' ', 1));
        std::cout << "answer:" << qUtf8Printable(answer.join('\t').replace('\n', ' ')) << std::endl;
    });
}

static void start() {
    QMetaObject::invokeMethod(QCoreApplication::instance(), listen, Qt::QueuedConnection);
}

Q_COREAPP_STARTUP_FUNCTION(start)
