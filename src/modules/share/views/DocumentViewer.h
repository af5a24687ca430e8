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

// Shows a document, one page at a time, as large as this widget. It loads the file itself. If this fails, it
// says so and offers a button to try again. Pages are counted from 0.
class DocumentViewer final : public QWidget {
    Q_OBJECT

public:
    explicit DocumentViewer(QWidget *parent = nullptr);
    ~DocumentViewer() override { m_opening.cancel(); }

    // The source is the address of a resource's file, not percent-encoded, with the resource's id. Or it is
    // the path of a file on this device. An empty source shows nothing.
    const QString &source() const { return m_source; }
    void setSource(const QString &source, const QString &id = {});

    // Whether there is a document. While another one is loading, all this is still about the last one.
    bool presentationLoaded() const { return bool(pages()); }
    int pageCount() const { return pages() ? pages()->count() : 0; }

    // Stops at the first and at the last page. If no document is loaded yet, the number is kept until then.
    void gotoPage(int page);
    void nextPage() { gotoPage(m_currentPage + 1); }
    void prevPage() { gotoPage(m_currentPage - 1); }
    int currentPage() const { return m_currentPage; }

    // In the document's own units, which are also those of the drawings on it. 0 without a document.
    double getCurrentPageWidth() const { return pageSize().width(); }
    double getCurrentPageHeight() const { return pageSize().height(); }
    double getRatio() const; // the height divided by the width; 3/4 without a document

    // The page in this size, or smaller if it has no finer details. Null without a document.
    QImage picture(const QSize &whole) const;
    // The pages, for other views of the document. A null pointer without a document.
    const std::shared_ptr<const media::Pages> &pages() const;
    void clear();

signals:
    void complete(); // a document has been loaded
    void painted();  // the page can be read now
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
