#include "gallery/Gallery.h"
#include "platform/device/DesktopDevice.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Theme.h"
#include "support/Phone.h"
#include "support/Texts.h"

#include <QApplication>

#include <iostream>

using namespace palvant;
using gallery::Scene;

static constexpr int gap = 24;
static constexpr int rowHeight = 360;
static constexpr int pngQuality = 80; // little compression, which is fast

// Waits until the page is complete: animations are at their end, and pictures that are painted in parts are
// whole. Endless animations go on.
static void settle(QWidget *page) {
    // Puts animations to their end, and returns whether anything was still going on. The end of an animation
    // may start another one.
    const auto arrive = [&] {
        bool any = QThreadPool::globalInstance()->activeThreadCount() > 0; // they paint documents
        for (QPointer<QAbstractAnimation> animation : page->findChildren<QAbstractAnimation *>()) {
            if (!animation || animation->state() != QAbstractAnimation::Running ||
                animation->totalDuration() < 0)
                continue;
            animation->setCurrentTime(animation->totalDuration());
            any = true;
        }
        for (const QTimer *timer : page->findChildren<QTimer *>())
            any = any || (timer->isActive() && timer->interval() == 0);
        return any;
    };
    QDeadlineTimer patience(2000);
    // After the last change, a few more rounds may be needed until it shows.
    for (int quiet = 0; quiet < 3 && !patience.hasExpired(); quiet = arrive() ? 0 : quiet + 1) {
        QCoreApplication::processEvents();
        CommitPass::validateNow();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    QCoreApplication::processEvents();
}

// Returns the controls that have no name for a screen reader.
static QStringList nameless(QWidget *page) {
    QStringList found;
    for (QWidget *widget : page->findChildren<QWidget *>()) {
        if (!widget->isVisible() || widget->focusPolicy() == Qt::NoFocus || widget->focusProxy())
            continue;
        QAccessibleInterface *heard = QAccessible::queryAccessibleInterface(widget);
        if (heard && heard->text(QAccessible::Name).isEmpty())
            found << widget->metaObject()->className();
    }
    return found;
}

// Finds widgets that are shown before they have a parent. Such a widget appears for a moment as a window of
// its own, and is painted wrongly afterwards.
class Strays final : public QObject {
public:
    Strays() { qApp->installEventFilter(this); }

    const QWidget *page = nullptr;
    QStringList found;

private:
    bool eventFilter(QObject *object, QEvent *event) override {
        const auto *widget = event->type() == QEvent::Show ? qobject_cast<QWidget *>(object) : nullptr;
        if (widget && widget != page && widget->windowType() == Qt::Window)
            found << widget->metaObject()->className();
        return false;
    }
};

static QImage sheet(const QList<QList<QImage>> &rows, const QStringList &names) {
    QSize size;
    for (const auto &row : rows) {
        int width = gap;
        for (const QImage &picture : row)
            width += picture.width() + gap;
        size = size.expandedTo({width, 0});
    }
    size.setHeight(int(rows.size()) * (rowHeight + 2 * gap) + gap);
    QImage all(size, QImage::Format_RGB32);
    all.fill(theme::raised);
    QPainter painter(&all);
    painter.setPen(theme::text);
    int top = 0;
    for (int i = 0; i < rows.size(); ++i, top += rowHeight + 2 * gap) {
        painter.drawText(QRect(gap, top, size.width(), 2 * gap), Qt::AlignVCenter, names[i]);
        int left = gap;
        for (const QImage &picture : rows[i]) {
            painter.drawImage(left, top + 2 * gap, picture);
            left += picture.width() + gap;
        }
    }
    return all;
}

static int unknownNames = 0;

// Counts the warnings about style names and pictures that don't exist.
static void countUnknownNames(QtMsgType, const QMessageLogContext &context, const QString &message) {
    unknownNames += QLatin1StringView(context.category) == QLatin1StringView(theme::log().categoryName());
    std::cerr << qPrintable(message) << '\n';
}

// gallery --show NAME: opens one picture as a window, to try it.
static int show(const gallery::Picture &picture) {
    test::installTexts("en");
    theme::setDensity(picture.density);
    const std::unique_ptr<QWidget> page(picture.make(Scene{"en", {1024, 600}}));
    page->resize(1024, 600);
    page->show();
    return QApplication::exec();
}

// gallery [FOLDER] [FILTER] [LANGUAGE]: draws the pictures of all the files in this folder, and saves a PNG
// file for each picture, language and window size. With a filter, it draws only pictures with this text in
// their names, and also puts them together in sheet.png. It fails if a control has no name for a screen
// reader or is shown before it has a parent, or if a style or a picture doesn't exist.
int main(int argc, char **argv) {
    const bool shows = argc == 3 && QByteArrayView(argv[1]) == "--show";
    if (!shows && qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    const DesktopDevice device;
    theme::apply();
    qInstallMessageHandler(countUnknownNames);
    test::Phone phone;
    if (shows)
        return show(gallery::pictures().at(argv[2]));
    const QDir folder(application.arguments().value(1, "gallery"));
    const QString filter = application.arguments().value(2);
    const QStringList languages =
        argc > 3 ? application.arguments().mid(3) : QStringList{QStringLiteral("en"), QStringLiteral("ru")};
    folder.mkpath(".");

    QList<QList<QImage>> rows;
    QStringList names;
    int faults = 0;
    for (const auto &[name, picture] : gallery::pictures()) {
        if (!name.contains(filter, Qt::CaseInsensitive))
            continue;
        theme::setDensity(picture.density);
        const bool isDesktop = picture.density == theme::Density::Mouse;
        const QList<QSize> sizes = isDesktop ? QList{QSize(1024, 600), QSize(1280, 800)}
                                             : QList{QSize(360, 640), QSize(640, 360), QSize(1280, 800)};
        QList<QImage> row;
        QStringList unnamed, strayed;
        for (const QString &language : languages) {
            if (!test::installTexts(language))
                qFatal("no texts in %s", qPrintable(language));
            for (const QSize &size : sizes) {
                Strays strays;
                const std::unique_ptr<QWidget> page(picture.make(Scene{language, size}));
                strays.page = page.get();
                page->resize(size);
                page->show();
                settle(page.get());
                const QImage drawn = page->grab().toImage();
                drawn.save(
                    folder.filePath(
                        QString("%1.%2.%3x%4.png").arg(name, language).arg(size.width()).arg(size.height())),
                    nullptr, pngQuality);
                if (!filter.isEmpty())
                    row << drawn.scaledToHeight(rowHeight, Qt::SmoothTransformation);
                unnamed << nameless(page.get());
                strayed << strays.found;
            }
        }
        const auto complain = [&](QStringList controls, const char *about) {
            controls.removeDuplicates();
            for (const QString &control : controls)
                std::cerr << qPrintable(name) << ": " << qPrintable(control) << about << '\n';
            faults += int(controls.size());
        };
        complain(unnamed, " has no accessible name");
        complain(strayed, " is shown before it has a place");
        rows << row;
        names << name;
    }
    if (!filter.isEmpty())
        sheet(rows, names).save(folder.filePath("sheet.png"));
    return faults + unknownNames > 0;
}
