#include "mobile/userslist/UsersView.h"

#include "lib/texts/Resource.h"
#include "mobile/userslist/UserItemRenderer.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/SteadyList.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

// The smallest width of a column: a name and all pictures beside it need so much.
static constexpr int narrowest = 560;

UsersView::UsersView(QWidget *parent)
    : QWidget(parent), titleLabel(new Label("strong")),
      m_model(*userslist::UsersListModule::getInstance().model()), m_total(new Label("muted")),
      m_list(new SteadyList) {
    auto *titles = new QHBoxLayout;
    titles->setContentsMargins(dp(theme::margin), dp(theme::gapSmall), dp(theme::margin),
                               dp(theme::gapSmall));
    titles->setSpacing(dp(theme::gap));
    titles->addWidget(titleLabel);
    titles->addWidget(m_total, 1);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(titles);
    column->addWidget(m_list);

    m_list->setModel(&m_model.users);
    m_list->setItemDelegate(new UserItemRenderer(m_list));
    m_list->setSelectionMode(QAbstractItemView::NoSelection);
    m_list->setUniformItemSizes(true);
    m_list->setFlow(QListView::LeftToRight);
    m_list->setWrapping(true);
    m_list->setResizeMode(QListView::Adjust);
    m_list->viewport()->installEventFilter(this);

    connect(&m_model.users, &ObservableListBase::listChanged, this, &UsersView::showTotal);
    const auto showRoles = [this] { m_list->viewport()->update(); };
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::listChanged, this, showRoles);
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::recordChanged, this, showRoles);
    connect(&Resource::i(), &Resource::textsChanged, this, &UsersView::setTexts);
    setTexts();
}

void UsersView::setTexts() {
    titleLabel->setText(text("mobile", "users"));
    m_list->setAccessibleName(titleLabel->text());
    showTotal();
}

void UsersView::showTotal() {
    m_total->setText(m_model.users.isEmpty() ? text("mobile", "nobodyHere")
                                             : QString::number(m_model.users.size()));
}

bool UsersView::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::Resize)
        placeColumns();
    return QWidget::eventFilter(object, event);
}

void UsersView::placeColumns() {
    // The place of the scroll bar stays free also while there is none.
    const int width =
        m_list->maximumViewportSize().width() - style()->pixelMetric(QStyle::PM_ScrollBarExtent);
    const int columns = std::max(1, width / dp(narrowest));
    // One pixel less: Qt begins a new row if the last cell ends exactly where the list does.
    m_list->setGridSize({(width - 1) / columns, dp(UserItemRenderer::height)});
}

} // namespace palvant::mobile
