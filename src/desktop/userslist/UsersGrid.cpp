#include "desktop/userslist/UsersGrid.h"

#include "desktop/userslist/UserCell.h"
#include "lib/log/LogUtil.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/model/NamedValue.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/PlainTip.h"

#include <QHeaderView>
#include <QToolTip>

namespace palvant::desktop {

using userslist::UserVO;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.userslist.UsersGrid");

static constexpr int leastName = 20; // so many letters of a name must have room

static const QList<UserCell::Kind> columns{UserCell::Button, UserCell::Role,    UserCell::Emotion,
                                           UserCell::Name,   UserCell::Devices, UserCell::Hand};

UsersGrid::UsersGrid(const QString &name, const QString &buttonPicture, const QString &buttonTip)
    : DataGrid(name), users(new Columns<UserVO>(ModelsFacade::getUsersList(), this)) {
    users->add(buttonTip, [buttonTip](const UserVO &) { return buttonTip; });
    users->setPicture(ButtonColumn, icon(buttonPicture, theme::textMuted));
    for (const UserCell::Kind kind : columns)
        UserCell::addColumn(*users, kind);
    setItemDelegate(new UserCell(columns, this, buttonPicture));
    setModel(users);
    setSearchColumn(NameColumn);
    header()->setMinimumSectionSize(UserCell::widthOf(UserCell::Button));
    for (int column = 0; column < columns.size(); ++column) {
        const bool isName = column == NameColumn;
        header()->setSectionResizeMode(column, isName ? QHeaderView::Stretch : QHeaderView::Fixed);
        if (!isName)
            header()->resizeSection(column, UserCell::widthOf(columns[column]));
    }

    const userslist::UsersListModel &model = *userslist::UsersListModule::getInstance().model();
    connect(&model, &Record::fieldChanged, this, [this, &model](const QString &field) {
        if (field == model.totalHands.name() || field == model.totalEmotions.name())
            chooseColumns();
    });
    chooseColumns();

    // If the participant in the current row leaves together with many others, another row becomes the current
    // one. A screen reader then reads that row.
    connect(users, &QAbstractItemModel::layoutAboutToBeChanged, this,
            [this] { m_current = users->at(currentIndex()); });
    connect(users, &QAbstractItemModel::layoutChanged, this, [this] {
        if (const auto before = std::exchange(m_current, {}); before != users->at(currentIndex()))
            currentChanged(currentIndex(), {});
    });

    const auto showRoles = [this] { viewport()->update(); };
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::listChanged, this, showRoles);
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::recordChanged, this, showRoles);
    connect(this, &QAbstractItemView::clicked, this, [this](const QModelIndex &index) {
        if (index.column() == ButtonColumn)
            press(index);
    });
}

// --- The columns

void UsersGrid::setButtonVisible(bool isVisible) {
    setColumnHidden(ButtonColumn, !isVisible);
    chooseColumns();
}

void UsersGrid::setHandVisible(bool isVisible) {
    m_hasHandColumn = isVisible;
    chooseColumns();
}

void UsersGrid::resizeEvent(QResizeEvent *event) {
    DataGrid::resizeEvent(event);
    chooseColumns();
}

// Raised hands and emotions have columns only while there are any, and while the names have enough room.
void UsersGrid::chooseColumns() {
    const userslist::UsersListModel &model = *userslist::UsersListModule::getInstance().model();
    int room = viewport()->width();
    for (const Column column : {ButtonColumn, RoleColumn, EmotionColumn, StatusColumn, HandColumn}) {
        if (column != ButtonColumn || !isColumnHidden(column))
            room -= UserCell::widthOf(columns[column]);
    }
    const bool hasRoom = room >= leastName * fontMetrics().averageCharWidth();
    setColumnHidden(HandColumn, !m_hasHandColumn || !hasRoom || model.totalHands == 0);
    setColumnHidden(EmotionColumn, !hasRoom || model.totalEmotions == 0);
}

// --- The button

void UsersGrid::press(const QModelIndex &index, const QPoint &at) {
    const auto user = users->at(index);
    if (!user || isColumnHidden(ButtonColumn))
        return;
    const QRect cell = visualRect(index.siblingAtColumn(ButtonColumn));
    const QPoint corner = layoutDirection() == Qt::LeftToRight ? cell.bottomLeft() : cell.bottomRight();
    emit buttonPressed(user, at.isNull() ? viewport()->mapToGlobal(corner) : at);
}

void UsersGrid::contextMenuEvent(QContextMenuEvent *event) {
    if (event->reason() == QContextMenuEvent::Mouse)
        press(indexAt(event->pos()), event->globalPos());
    else
        press(currentIndex());
}

void UsersGrid::keyPressEvent(QKeyEvent *event) {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        press(currentIndex());
    else
        DataGrid::keyPressEvent(event);
}

// --- The hints

bool UsersGrid::viewportEvent(QEvent *event) {
    if (event->type() == QEvent::ToolTip) {
        showTip(static_cast<QHelpEvent *>(event)->pos());
        return true;
    }
    if (event->type() == QEvent::Leave)
        m_tipOf.clear();
    if (event->type() == QEvent::MouseMove && !m_tipOf.isEmpty()) {
        const QModelIndex index = indexAt(static_cast<QMouseEvent *>(event)->position().toPoint());
        const auto user = users->at(index);
        if (!user || index.column() != NameColumn || user->id() != m_tipOf)
            m_tipOf.clear();
    }
    return DataGrid::viewportEvent(event);
}

void UsersGrid::showTip(const QPoint &point) {
    const QModelIndex index = indexAt(point);
    const auto user = users->at(index);
    if (user && index.column() == NameColumn)
        return showUserInfo(user, point);
    QString hint = user ? index.data().toString() : QString();
    QRect place = visualRect(index);
    if (user && index.column() == StatusColumn)
        std::tie(hint, place) = UserCell::deviceAt(*user, place, point, layoutDirection());
    QToolTip::showText(viewport()->mapToGlobal(point), plainTip(hint), viewport(), place);
}

// Asks the server what to show about a participant, once each time the mouse comes to rest on the name.
void UsersGrid::showUserInfo(const std::shared_ptr<UserVO> &user, const QPoint &point) {
    if (std::exchange(m_tipOf, user->id()) == user->id())
        return;
    const auto failed = [](const QVariant &answer) {
        log.error("getHintPersonalData returned error {0}", answer);
    };
    const auto show = [grid = QPointer(this), id = user->id(), point, failed](const QVariant &answer) {
        if (answer.typeId() != QMetaType::QVariantList)
            return failed(answer);
        log.info("getHintPersonalData returned {0} values", answer.toList().size());
        QString rows;
        for (const auto &field : ParamsReader(answer.toList()).readArray<personaldata::NamedValue>())
            rows +=
                QString("<tr><td style='color:%1; "
                        "padding-right:8px'>%2</td><td>%3</td></tr>")
                    .arg(theme::textMuted.name(), field->id->toHtmlEscaped(), field->name->toHtmlEscaped());
        if (!grid || grid->m_tipOf != id || rows.isEmpty())
            return;
        const QModelIndex index = grid->indexAt(point);
        const auto there = grid->users->at(index);
        if (!there || there->id() != id) // the list has moved under the mouse meanwhile
            return grid->m_tipOf.clear();
        const QRect place = grid->visualRect(index);
        QToolTip::showText(grid->viewport()->mapToGlobal(point), "<table>" + rows + "</table>",
                           grid->viewport(), place);
    };
    PVAPI::getHintPersonalData(user->id, {.result = show, .status = failed});
}

} // namespace palvant::desktop
