#include "platform/widgets/Picture.h"
#include "platform/widgets/Styles.h"
#include "support/Input.h"
#include "support/Suite.h"

using namespace palvant;

static double luminance(const QColor &color) {
    const auto linear = [](double part) {
        return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * linear(color.redF()) + 0.7152 * linear(color.greenF()) + 0.0722 * linear(color.blueF());
}

static double contrast(const QColor &one, const QColor &other) {
    const auto [dark, light] = std::minmax({luminance(one), luminance(other)});
    return (light + 0.05) / (dark + 0.05);
}

class ThemeTest : public QObject {
    Q_OBJECT

private slots:
    void textCanBeReadOnEverySurface() {
        for (const QColor &surface : {theme::background, theme::surface, theme::raised, theme::pressed}) {
            for (const QColor &text : {theme::text, theme::textMuted, theme::accent, theme::danger})
                QVERIFY2(contrast(text, surface) >= 4.5, qPrintable(text.name() + " on " + surface.name()));
        }
        QVERIFY(contrast(theme::textOnDanger, theme::danger) >= 4.5);
        QVERIFY(contrast(theme::outline, theme::surface) >= 3);
    }

    void everyStyleCanBeReadAndHasItsPicture() {
        for (const QString &name : styleNames()) {
            const Style &style = styleOf(name);
            if (!style.imageSource.isEmpty())
                QVERIFY2(!picture(style.imageSource, style.color, {24, 24}, 1).isNull(), qPrintable(name));
            if (const ButtonLook *look = style.button) {
                const auto readable = [&](const QColor &text, const QColor &fill) {
                    return contrast(text, fill.alpha() ? fill : theme::surface) >= 4.5;
                };
                QVERIFY2(readable(look->text, look->up) && readable(look->text, look->down),
                         qPrintable(name));
                QVERIFY2(readable(look->selectedText, look->selected) &&
                             readable(look->selectedText, look->downAndSelected),
                         qPrintable(name));
            }
        }
    }

    // Qt would drag the text, and wait until the button is released.
    void aDragOnSelectedTextSelectsAnew_data() {
        QTest::addColumn<QWidget *>("field");
        QTest::newRow("line") << static_cast<QWidget *>(new QLineEdit("some words"));
        QTest::newRow("text area") << static_cast<QWidget *>(new QPlainTextEdit("some words"));
        QTest::newRow("text with markup") << static_cast<QWidget *>(new QTextEdit("some words"));
        QTest::newRow("message") << static_cast<QWidget *>(new QTextBrowser);
    }
    void aDragOnSelectedTextSelectsAnew() {
        QFETCH(QWidget *, field);
        if (auto *message = qobject_cast<QTextBrowser *>(field))
            message->setPlainText("some words");
        QWidget window;
        (new QVBoxLayout(&window))->addWidget(field);
        test::show(window);
        QMetaObject::invokeMethod(field, "selectAll");
        QWindow *handle = window.windowHandle();
        const auto *area = qobject_cast<QAbstractScrollArea *>(field);
        const QPoint place = field->mapTo(&window, area ? QPoint(25, 20) : QPoint(25, field->height() / 2));
        QTest::mousePress(handle, Qt::LeftButton, {}, place);
        for (int moved = 5; moved <= 40; moved += 5)
            QTest::mouseMove(handle, place + QPoint(moved, 0));
        QTest::mouseRelease(handle, Qt::LeftButton, {}, place + QPoint(40, 0));
        QMetaObject::invokeMethod(field, "copy");
        const QString selected = QGuiApplication::clipboard()->text();
        QVERIFY2(!selected.isEmpty() && selected != "some words", qPrintable(selected));
    }

    // On Wayland, a list near the edge of the screen opens under the pointer, and Qt doesn't know.
    void thePressThatOpensAListChoosesNothing() {
        QComboBox box;
        box.addItems({"To everyone", "Anna", "Boris"});
        test::show(box);
        QTest::mousePress(box.windowHandle(), Qt::LeftButton, {}, box.rect().center());
        QWidget *list = box.view()->viewport();
        const auto send = [&](QEvent::Type type, int row) {
            const QPointF place = box.view()->visualRect(box.model()->index(row, 0)).center();
            const bool isMove = type == QEvent::MouseMove;
            QMouseEvent event(type, place, list->mapToGlobal(place), isMove ? Qt::NoButton : Qt::LeftButton,
                              isMove ? Qt::LeftButton : Qt::NoButton, {});
            QApplication::sendEvent(list, &event);
        };
        send(QEvent::MouseMove, 2);
        send(QEvent::MouseButtonRelease, 2);
        QCOMPARE(box.currentText(), "To everyone");
        QVERIFY(list->isVisible());
        box.hidePopup();

        QTest::mousePress(box.windowHandle(), Qt::LeftButton, {}, box.rect().center());
        send(QEvent::MouseMove, 2);
        send(QEvent::MouseMove, 1);
        send(QEvent::MouseButtonRelease, 1);
        QCOMPARE(box.currentText(), "Anna");
    }
};

PALVANT_SUITE(ThemeTest)
#include "ThemeTest.moc"
