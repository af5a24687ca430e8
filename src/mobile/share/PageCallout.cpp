#include "mobile/share/PageCallout.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QListView>
#include <QStringListModel>

namespace palvant::mobile {

static constexpr int columns = 5;

PageCallout::PageCallout(QWidget *anchor, int pagesNumber, int currentPage)
    : Callout(anchor), list(new QListView) {
    const QString title = text("mobile", "goToPage");
    setAccessibleName(title);
    QStringList numbers;
    for (int page = 1; page <= pagesNumber; ++page)
        numbers.append(QString::number(page));

    list->setAccessibleName(title);
    list->setModel(new QStringListModel(numbers, list));
    list->setEditTriggers(QAbstractItemView::NoEditTriggers);
    list->setFlow(QListView::LeftToRight);
    list->setWrapping(true);
    list->setResizeMode(QListView::Adjust);
    list->setUniformItemSizes(true);
    list->setGridSize({dp(theme::touch), dp(theme::touch)});
    list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollByTouch(list);
    const int scrollBar = style()->pixelMetric(QStyle::PM_ScrollBarExtent);
    const int rows = (pagesNumber + columns - 1) / columns;
    list->setMinimumWidth(std::min(columns, pagesNumber) * dp(theme::touch) + scrollBar + 2);
    list->setMinimumHeight(dp(theme::touch) + 2);
    list->setMaximumHeight(rows * dp(theme::touch) + 2);
    const QModelIndex current = list->model()->index(currentPage - 1, 0);
    list->setCurrentIndex(current);
    connect(this, &PopUp::opened, list, [this, current] { list->scrollTo(current); });

    const auto choose = [this](const QModelIndex &page) {
        if (!isOpen())
            return;
        emit chosen(page.row() + 1);
        close(true, page.row() + 1);
    };
    connect(list, &QListView::clicked, this, choose);
    connect(list, &QListView::activated, this, choose);

    auto *cancelBtn = new Button("borderlessButton");
    cancelBtn->setPicture("close");
    cancelBtn->setAccessibleName(text("mobile", "close"));
    connect(cancelBtn, &QAbstractButton::clicked, this, [this] { close(); });
    auto *header = new QHBoxLayout;
    header->addWidget(new Label("strong", title), 1);
    header->addWidget(cancelBtn);
    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::gapSmall));
    column->addLayout(header);
    column->addWidget(list, 1);
}

// The list stays where the participant has scrolled it.
void PageCallout::setCurrentPage(int page) {
    list->selectionModel()->select(list->model()->index(page - 1, 0), QItemSelectionModel::ClearAndSelect);
}

} // namespace palvant::mobile
