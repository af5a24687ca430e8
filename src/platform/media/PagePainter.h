#pragma once

#include "platform/media/Pages.h"

#include <QFutureWatcher>

namespace palvant::media {

// Paints pages in threads of its own, ahead of their being shown, and holds what is still of use.
class PagePainter final : public QObject {
    Q_OBJECT

public:
    struct Picture {
        int page = 0;
        QSize whole; // the page's, in pixels
        QRect part;  // of these
        QImage image{};

        bool isLike(const Picture &other) const {
            return page == other.page && whole == other.whole && part == other.part;
        }
    };

    explicit PagePainter(std::shared_ptr<const Pages> pages, QObject *parent = nullptr);

    // Pictures to be painted, the most urgent first. All others go, but for those of the first one's page:
    // they stand in until it has been painted.
    void want(const QList<Picture> &pictures);
    // What is there of a page, the finest last.
    QList<Picture> picturesOf(int page) const;

signals:
    void painted(int page);

private:
    void paintNext();
    void add(const Picture &picture);
    bool isWanted(const Picture &picture) const;

    const std::shared_ptr<const Pages> m_pages;
    QList<Picture> m_wanted;
    QList<Picture> m_painted;
    QFutureWatcher<Picture> m_painting;
};

} // namespace palvant::media
