#pragma once

#include "mobile/share/Callout.h"

namespace palvant::mobile {

// The pages of a document by their numbers, from 1 on.
class PageCallout final : public Callout {
    Q_OBJECT

public:
    PageCallout(QWidget *anchor, int pagesNumber, int currentPage);

signals:
    void chosen(int page);
};

} // namespace palvant::mobile
