#include "Measure.h"
#include "Setting.h"
#include "modules/Modules.h"
#include "support/Documents.h"

#include "modules/share/views/DocumentViewer.h"

#include <QTemporaryFile>
#include <QThreadPool>

#include <cstdio>

// Turns the pages of a document. Measures how long it takes until the next page is on the screen, and how
// much memory the document takes besides its file.

using namespace palvant;
using benchmark::held;
using share::DocumentViewer;

namespace {

constexpr QSize screen{1920, 1080};

// A picture that is as hard to compress as a photograph.
QByteArray photo(const QColor &corner) {
    QImage image(screen, QImage::Format_RGB32);
    for (int y = 0; y < image.height(); ++y) {
        auto *line = reinterpret_cast<QRgb *>(image.scanLine(y));
        for (int x = 0; x < image.width(); ++x)
            line[x] =
                qRgb(x * 255 / image.width(), y * 255 / image.height(), int((x * 31 + y * 17) % 64) + 96);
    }
    QPainter(&image).fillRect(0, 0, 64, 64, corner);
    QBuffer file;
    image.save(&file, "jpeg", 85);
    return file.data();
}

QByteArray minutes(int pages) {
    QBuffer file;
    file.open(QBuffer::WriteOnly);
    QPdfWriter writer(&file);
    writer.setPageSize(QPageSize(QSizeF(960, 540), QPageSize::Point));
    writer.setPageMargins({});
    QPainter painter(&writer);
    for (int page = 0; page < pages; ++page) {
        if (page > 0)
            writer.newPage();
        painter.fillRect(0, 0, writer.width() / 20, writer.width() / 20, page % 2 ? Qt::red : Qt::blue);
        for (int line = 2; line < 24; ++line)
            painter.drawText(
                writer.width() / 10, line * writer.height() / 25,
                QString("%1.%2 What everybody agreed on, and who sees to it until the next meeting.")
                    .arg(page)
                    .arg(line));
    }
    painter.end();
    return file.data();
}

void settle() {
    do {
        QEventLoop loop;
        QTimer::singleShot(100, &loop, &QEventLoop::quit);
        loop.exec();
    } while (QThreadPool::globalInstance()->activeThreadCount() > 0);
}

void turn(const char *what, const QByteArray &content) {
    QTemporaryFile file;
    file.open();
    file.write(content);
    file.flush();
    DocumentViewer viewer;
    viewer.resize(screen);
    viewer.show();
    settle();
    const double before = held();
    viewer.setSource(file.fileName());
    while (!viewer.presentationLoaded())
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    const auto turnTo = [&](int page) {
        QImage seen(8, 8, QImage::Format_RGB32);
        QElapsedTimer clock;
        clock.start();
        viewer.gotoPage(page);
        const auto isThere = [&] {
            viewer.render(&seen, {-8, -8});
            const QColor color = seen.pixelColor(4, 4);
            return page % 2 ? color.red() > 200 && color.blue() < 50 : color.blue() > 200 && color.red() < 50;
        };
        while (!isThere())
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        const double taken = double(clock.nsecsElapsed()) / 1e6;
        settle();
        return taken;
    };
    double next = 0, other = 0, most = 0;
    for (int i = 1; i < 20; ++i) {
        next = std::max(next, turnTo(i));
        most = std::max(most, held() - before);
    }
    for (const int page : {60, 31, 98, 5})
        other = std::max(other, turnTo(page));
    std::printf("%s of %d pages, %.0f MB: the next page after %.1f ms at most, another after %.1f ms; holds "
                "%.0f MB\n",
                what, viewer.pageCount(), double(content.size()) / 1e6, next, other, most / 1e6);
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);
    const Modules modules;
    turn("a PDF", minutes(100));
    const QByteArray odd = photo(Qt::red), even = photo(Qt::blue);
    QList<QByteArray> pictures;
    for (int i = 0; i < 200; ++i)
        pictures << (i % 2 ? odd : even);
    turn("a pack", test::pack(pictures));
}
