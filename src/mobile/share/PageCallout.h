#pragma once

#include "mobile/share/Callout.h"

class QListView;

namespace palvant::mobile {

// Offers the pages of a document by their numbers, from 1 on.
class PageCallout final : public Callout {
    Q_OBJECT

public:
    PageCallout(QWidget *anchor, int pagesNumber, int currentPage);

    // Marks another page, when the room has turned to it.
    void setCurrentPage(int page);

signals:
    void chosen(int page);

private:
    QListView *const list;
};

} // namespace palvant::mobile
