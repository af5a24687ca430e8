#pragma once

#include "platform/media/PagePainter.h"

#include <QTimer>
#include <QWidget>

namespace palvant {

// Shows one page of a document, as large as this view. After a zoom, the last picture is stretched until a
// new one is ready, which is as sharp as the screen can show it.
class PageView final : public QWidget {
    Q_OBJECT

public:
    explicit PageView(QWidget *parent = nullptr);

    // With a null pointer nothing is shown.
    void setPages(const std::shared_ptr<const media::Pages> &pages);
    const std::shared_ptr<const media::Pages> &pages() const { return m_pages; }
    void setPage(int page);
    int page() const { return m_page; }

    // Also paints the pages before and after this one, so that turning to them is quick.
    void setReadsAhead(bool readsAhead);

signals:
    void painted(); // the page can be read as soon as the screen is drawn next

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
