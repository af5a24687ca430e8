#include "platform/widgets/PageView.h"
#include "support/Documents.h"
#include "support/Suite.h"

#include <QScrollArea>

using namespace palvant;
using media::Pages;

class PageViewTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QFile file(m_directory.filePath("pages"));
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(test::pdf({Qt::red, Qt::green, Qt::blue, Qt::black}));
        file.close();
        m_pages = Pages::open(file.fileName());
        QVERIFY(m_pages);
    }

    // When a participant turns the page, the next page shows at once.
    void neighbouringPagesArePaintedAhead() {
        PageView view;
        view.setReadsAhead(true);
        view.resize(200, 150);
        view.setPages(m_pages);
        view.setPage(1);
        view.show();
        QTRY_COMPARE(colorAt(view, 150), QColor(Qt::green));
        waitUntilAllIsPainted();
        for (const auto &[page, color] : {std::pair(2, Qt::blue), {1, Qt::green}, {0, Qt::red}}) {
            view.setPage(page);
            QCOMPARE(colorAt(view, 150), QColor(color));
            waitUntilAllIsPainted();
        }
        view.setPages(nullptr);
        view.grab();
    }

    // Somebody draws on the page, so the view is painted again and again.
    void aPageIsPaintedOnlyOnce() {
        PageView view;
        view.resize(200, 150);
        view.setPages(m_pages);
        view.show();
        for (int i = 0; i < 2; ++i) {
            view.grab();
            QVERIFY(QThreadPool::globalInstance()->waitForDone());
        }
        view.grab();
        QCoreApplication::processEvents();
        QCOMPARE(colorAt(view, 150), QColor(Qt::red));
    }

    void aLargeViewIsSharpWhereItIsSeen() {
        QScrollArea area;
        auto *view = new PageView;
        area.setWidget(view);
        area.resize(200, 150);
        view->setPages(m_pages);
        view->setPage(3);
        view->resize(4000, 3000);
        area.show();
        const auto isSharp = [&] {
            const QImage seen = area.viewport()->grab().toImage();
            int grey = 0;
            for (int x = 0; x < seen.width(); ++x)
                grey += qAbs(qGray(seen.pixel(x, 50)) - 128) < 120;
            return grey <= 1 && qGray(seen.pixel(10, 50)) == 255 && qGray(seen.pixel(150, 50)) == 0;
        };
        area.horizontalScrollBar()->setValue(1900);
        QTRY_VERIFY(isSharp());
        area.verticalScrollBar()->setValue(1000);
        QTRY_VERIFY(isSharp());
        view->resize(2000, 1500);
        area.horizontalScrollBar()->setValue(900);
        QTRY_VERIFY(isSharp());
    }

private:
    static void waitUntilAllIsPainted() {
        const auto rests = [] {
            const QThreadPool &pool = *QThreadPool::globalInstance();
            const bool isIdle = pool.activeThreadCount() == 0;
            QCoreApplication::processEvents(); // after one picture, the next one begins
            return isIdle && pool.activeThreadCount() == 0;
        };
        QTRY_VERIFY(rests());
    }
    static QColor colorAt(PageView &view, int x) { return view.grab().toImage().pixelColor(x, 20); }

    QTemporaryDir m_directory;
    std::shared_ptr<const Pages> m_pages;
};

PALVANT_SUITE(PageViewTest)
#include "PageViewTest.moc"
