#pragma once

#include "modules/resources/Download.h"
#include "platform/media/Pages.h"

#include <QFutureWatcher>

namespace palvant {
class Button;
class Label;
class PageView;
} // namespace palvant

namespace palvant::share {

class PresentationPreloader;

// Shows a document, one page at a time, as large as it is made itself. It fetches the file, and when there is
// none that it can read, it says so and offers another try. Pages count from 0.
class DocumentViewer final : public QWidget {
    Q_OBJECT

public:
    explicit DocumentViewer(QWidget *parent = nullptr);

    // The address of a resource's file, in plain text, with the resource's id; or the path of a file on this
    // device. An empty one shows nothing.
    const QString &source() const { return m_source; }
    void setSource(const QString &source, const QString &id = {});

    // The last document has been loaded: all that follows speaks of that.
    bool presentationLoaded() const { return bool(pages()); }
    int pageCount() const { return pages() ? pages()->count() : 0; }

    // Goes no further than the first page and the last one. Before there are pages, it is kept until then.
    void gotoPage(int page);
    void nextPage() { gotoPage(m_currentPage + 1); }
    void prevPage() { gotoPage(m_currentPage - 1); }
    int currentPage() const { return m_currentPage; }

    // In the document's own units, in which others draw on it; 0 while there is none.
    double getCurrentPageWidth() const { return pageSize().width(); }
    double getCurrentPageHeight() const { return pageSize().height(); }
    double getRatio() const; // height by width; 3/4 while there is none

    // The page in that size, or smaller where it has no more to show; null while there is none.
    QImage picture(const QSize &whole) const;
    // For other views of them; none while there are none.
    const std::shared_ptr<const media::Pages> &pages() const;
    void clear();

signals:
    void complete(); // a document has been loaded
    void painted();  // its page can be read
    void loadingError();

private:
    enum class Shown { Page, Loading, Error };

    QSizeF pageSize() const { return pages() ? pages()->sizeOf(m_currentPage) : QSizeF(0, 0); }
    void setTexts();
    void load();
    void open(const QString &path);
    void opened();
    void fail();
    void turnTo(Shown shown);

    PageView *const m_page;
    PresentationPreloader *const preloader;
    QWidget *const reloadGroup;
    Label *const errorText;
    Button *const reloadBtn;

    QString m_source;
    QString m_id;
    int m_currentPage = 0;
    QPointer<resources::Download> m_download;
    QFutureWatcher<std::shared_ptr<const media::Pages>> m_opening;
};

} // namespace palvant::share
