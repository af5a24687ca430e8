#pragma once

#include "platform/media/Pages.h"

#include <QFutureWatcher>

namespace palvant::media {

// Paints pages in other threads before they are shown, and keeps the pictures that may still be needed.
class PagePainter final : public QObject {
    Q_OBJECT

public:
    struct Picture {
        int page = 0;
        QSize whole; // the size of the whole page, in pixels
        QRect part;  // the part of the page that is painted, in the same pixels
        QImage image{};

        bool isLike(const Picture &other) const {
            return page == other.page && whole == other.whole && part == other.part;
        }
    };

    explicit PagePainter(std::shared_ptr<const Pages> pages, QObject *parent = nullptr);
    ~PagePainter() override { m_painting.cancel(); }

    // Paints these pictures, the most urgent first, and drops all others. Only older pictures of the first
    // page stay: they are shown until the new ones are painted.
    void want(const QList<Picture> &pictures);
    // The pictures of the page that are painted already, the finest last.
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
    Picture m_next; // the one that is being painted
    QFutureWatcher<Picture> m_painting;
    bool m_isPainting = false; // until the picture has been taken over, which is later than it is finished
};

} // namespace palvant::media
