#include "mobile/share/ShareSettingsCallout.h"

#include "lib/containers/ViewStackEX.h"
#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/AbstractShareArea.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QListView>
#include <QStyledItemDelegate>

namespace palvant::mobile {

static constexpr int calloutWidth = 560;

namespace {

class TallRow final : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override {
        return {0, dp(theme::touch)};
    }
};

} // namespace

ShareSettingsCallout::ShareSettingsCallout(QWidget *anchor) : Callout(anchor), m_pages(new ViewStackEX) {
    setAccessibleName(text("mobile", "manageShare"));
    m_resources.assign(PVAPI::resourceGetAvailableMobileResources());
    auto &areas = PVAPI::shareGetAllAreasForMobile();
    m_pages->addElement(mainGroup());
    m_pages->addElement(listPage(text("mobile", "selectArea"), areas,
                                 [this, &areas](int row) { emit areaChosen(areas.at(row)->id); }));
    m_pages->addElement(listPage(text("mobile", "openResource"), m_resources,
                                 [this](int row) { emit resourceChosen(m_resources.at(row)); }));
    auto *column = new QVBoxLayout(this);
    column->addWidget(m_pages);
    setMinimumWidth(dp(calloutWidth));
}

QWidget *ShareSettingsCallout::mainGroup() {
    auto *group = new QWidget;
    auto *column = new QVBoxLayout(group);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    const auto add = [&](const QString &key, const QString &picture, const std::function<void()> &action) {
        auto *button = new Button("greyButton", text("mobile", key));
        button->setPicture(picture);
        connect(button, &QAbstractButton::clicked, this, action);
        column->addWidget(button);
        return button;
    };
    const bool hasAreas = !PVAPI::shareGetAllAreasForMobile().isEmpty();
    add("selectArea", "share", [this] { m_pages->setSelectedIndex(1); })->setEnabled(hasAreas);
    add("openResource", "file", [this] { m_pages->setSelectedIndex(2); })->setEnabled(!m_resources.isEmpty());
    add("closeArea", "close", [this] {
        emit closeChosen();
        close(true);
    })->setEnabled(hasAreas);
    return group;
}

QWidget *ShareSettingsCallout::listPage(const QString &title, ObservableListBase &entries,
                                        const std::function<void(int)> &chosen) {
    auto *back = new Button("borderlessButton");
    back->setPicture("back");
    back->setAccessibleName(text("mobile", "back"));
    connect(back, &QAbstractButton::clicked, this, [this] { m_pages->setSelectedIndex(0); });

    auto *list = new QListView;
    list->setAccessibleName(title);
    list->setModel(&entries);
    list->setItemDelegate(new TallRow(list));
    list->setUniformItemSizes(true);
    list->setSizeAdjustPolicy(QListView::AdjustToContents);
    list->setEditTriggers(QAbstractItemView::NoEditTriggers);
    list->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    scrollByTouch(list);
    const auto choose = [this, chosen](const QModelIndex &row) {
        if (!isOpen())
            return;
        chosen(row.row());
        close(true);
    };
    connect(list, &QListView::clicked, this, choose);
    connect(list, &QListView::activated, this, choose);

    auto *page = new QWidget;
    auto *header = new QHBoxLayout;
    header->addWidget(back);
    header->addWidget(new Label("strong", title), 1);
    auto *column = new QVBoxLayout(page);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addLayout(header);
    column->addWidget(list, 1);
    return page;
}

} // namespace palvant::mobile
