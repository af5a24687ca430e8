#pragma once

#include "platform/media/PagePainter.h"

#include <QTimer>
#include <QWidget>

namespace palvant {

// One page of a document, as large as the view. At rest it is as sharp as the screen, however large the view
// is; while it grows or moves, what is there already stands in.
class PageView final : public QWidget {
    Q_OBJECT

public:
    explicit PageView(QWidget *parent = nullptr);

    // None: nothing is shown.
    void setPages(const std::shared_ptr<const media::Pages> &pages);
    const std::shared_ptr<const media::Pages> &pages() const { return m_pages; }
    void setPage(int page);
    int page() const { return m_page; }

    // Has the pages before and after this one ready as well.
    void setReadsAhead(bool readsAhead);

signals:
    void painted(); // the page can be read, from the next pass on

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void rest();

    std::shared_ptr<const media::Pages> m_pages;
    std::unique_ptr<media::PagePainter> m_painter;
    int m_page = 0;
    bool m_readsAhead = false;
    QTimer m_rest;
};

} // namespace palvant
