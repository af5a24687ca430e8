#include "desktop/userslist/UsersGrid.h"

#include "lib/log/LogUtil.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/personaldata/model/NamedValue.h"
#include "modules/userslist/UsersListFacade.h"
#include "modules/userslist/views/UserPictures.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"

#include <QHeaderView>
#include <QStyledItemDelegate>
#include <QToolTip>

namespace palvant::desktop {

using userslist::UserVO;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.userslist.UsersGrid");

static constexpr int longestName = 200; // nobody reads more, and measuring it would hold up the list

namespace {

struct Device {
    QString name, status, hint;
};

std::array<Device, 3> devicesOf(const UserVO &user) {
    const auto hint = [](const QString &status, const char *on, const char *off) {
        return status == UserVO::ON    ? text("usersList", on)
               : status == UserVO::OFF ? text("usersList", off)
                                       : QString();
    };
    return {{{"mic", user.audioStatus, hint(user.audioStatus, "icoMicOn", "icoMicOff")},
             {"cam", user.videoStatus, hint(user.videoStatus, "icoCamOn", "icoCamOff")},
             {"desk", user.desktopStatus, hint(user.desktopStatus, "icoDeskOn", "icoDeskOff")}}};
}

QString devicesText(const UserVO &user) {
    QStringList hints;
    for (const Device &device : devicesOf(user)) {
        if (!device.hint.isEmpty())
            hints << device.hint;
    }
    return hints.join(", ");
}

QString emotionText(const UserVO &user) {
    const QString &emotion = user.emotions;
    return emotion == UserVO::AGREE      ? text("usersList", "icoAgree")
           : emotion == UserVO::DISAGREE ? text("usersList", "icoDisagree")
           : emotion == UserVO::SAD      ? text("usersList", "icoSad")
                                         : QString();
}

QString roleText(const UserVO &user) {
    const auto role = ModelsFacade::getRoleById(user.role);
    return role ? role->caption() : text("permissions", "individual_role");
}

int iconColumn() {
    return dp(theme::iconSmall) + 2 * dp(theme::gap);
}

// Where the picture of a device is in its cell.
QRect devicePlace(const QRect &cell, int number, Qt::LayoutDirection direction) {
    const int side = dp(theme::iconSmall);
    const QRect place(cell.left() + dp(theme::gap) + number * (side + dp(theme::gapSmall)),
                      cell.center().y() - side / 2, side, side);
    return QStyle::visualRect(direction, cell, place);
}

} // namespace

// Paints the cells' pictures; the list does the rest.
class UsersGrid::Cell final : public QStyledItemDelegate {
public:
    Cell(const QString &button, QObject *parent) : QStyledItemDelegate(parent), m_button(button) {}

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        QStyledItemDelegate::paint(painter, option, index);
        const auto user = userAt(index);
        const int side = dp(theme::iconSmall);
        const QRect middle =
            QStyle::alignedRect(option.direction, Qt::AlignCenter, {side, side}, option.rect);
        switch (index.column()) {
        case ButtonColumn:
            draw(painter, m_button, theme::text, middle);
            break;
        case RoleColumn:
            drawRole(painter, *user, middle);
            break;
        case EmotionColumn:
            draw(painter, userslist::emotionStyle(user->emotions), middle);
            break;
        case StatusColumn:
            for (int number = 0; const Device &device : devicesOf(*user))
                draw(painter, userslist::deviceStyle(device.name, device.status),
                     devicePlace(option.rect, number++, option.direction));
            break;
        case HandColumn:
            draw(painter, user->hand ? "handIco" : "", middle);
        }
        if (index.column() >= EmotionColumn && index.column() <= StatusColumn) {
            const int x = option.direction == Qt::LeftToRight ? option.rect.right() : option.rect.left();
            painter->fillRect(x, option.rect.top(), dp(theme::line), option.rect.height(), theme::divider);
        }
    }

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override {
        QStyledItemDelegate::initStyleOption(option, index);
        if (index.column() != NameColumn) {
            option->text.clear();
            return;
        }
        option->text = option->text.left(longestName).simplified();
        if (userAt(index)->id() == ModelsFacade::getOwnUserId()) {
            option->palette.setColor(QPalette::Text, theme::accent);
            option->palette.setColor(QPalette::HighlightedText, theme::accent);
        }
    }

private:
    static std::shared_ptr<UserVO> userAt(const QModelIndex &index) {
        return static_cast<const Columns<UserVO> *>(index.model())->at(index);
    }

    static void draw(QPainter *painter, const QString &name, const QColor &color, const QRect &place) {
        painter->drawPixmap(place,
                            picture(name, color, place.size(), painter->device()->devicePixelRatioF()));
    }
    static void draw(QPainter *painter, const QString &styleName, const QRect &place) {
        if (styleName.isEmpty())
            return;
        const Style &style = styleOf(styleName);
        // What is off steps back behind what is on.
        painter->setOpacity(style.color == theme::textMuted ? theme::disabledOpacity : 1);
        draw(painter, style.imageSource, style.color, place);
        painter->setOpacity(1);
    }
    static void drawRole(QPainter *painter, const UserVO &user, const QRect &place) {
        const auto role = ModelsFacade::getRoleById(user.role);
        if (!role || role->icon().isNull())
            return draw(painter, "custom_role", theme::textMuted, place);
        const QSize size = role->icon().size().scaled(place.size(), Qt::KeepAspectRatio);
        painter->save();
        painter->setRenderHint(QPainter::SmoothPixmapTransform);
        painter->drawPixmap(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, place), role->icon());
        painter->restore();
    }

    const QString m_button;
};

UsersGrid::UsersGrid(const QString &name, const QString &buttonPicture, const QString &buttonTip)
    : DataGrid(name), users(new Columns<UserVO>(ModelsFacade::getUsersList(), this)) {
    users->add(buttonTip, [buttonTip](const UserVO &) { return buttonTip; });
    users->add(text("usersList", "columnRole"), roleText);
    users->add(text("usersList", "columnEmotion"), emotionText);
    users->add(text("usersList", "columnName"), [](const UserVO &user) { return user.name(); });
    users->add(text("usersList", "columnStatus"), devicesText);
    users->add(
        text("usersList", "columnHand"),
        [](const UserVO &user) { return user.hand ? text("usersList", "icoHand") : QString(); },
        [](const UserVO &user) { return !user.hand(); });
    for (const auto &[column, picture] :
         {std::pair(ButtonColumn, buttonPicture), std::pair(RoleColumn, QString("custom_role")),
          std::pair(EmotionColumn, QString("emotion")), std::pair(HandColumn, QString("hand"))})
        users->setPicture(column, icon(picture, theme::textMuted));

    setItemDelegate(new Cell(buttonPicture, this));
    setModel(users);
    header()->setMinimumSectionSize(iconColumn());
    header()->setSectionsMovable(false);
    for (int column = ButtonColumn; column <= HandColumn; ++column)
        header()->setSectionResizeMode(column,
                                       column == NameColumn ? QHeaderView::Stretch : QHeaderView::Fixed);
    for (const Column column : {ButtonColumn, RoleColumn, EmotionColumn, HandColumn})
        header()->resizeSection(column, iconColumn());
    header()->resizeSection(StatusColumn,
                            3 * dp(theme::iconSmall) + 2 * dp(theme::gapSmall) + 2 * dp(theme::gap));

    const auto showRoles = [this] { viewport()->update(); };
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::listChanged, this, showRoles);
    connect(&ModelsFacade::getRolesList(), &ObservableListBase::recordChanged, this, showRoles);
    connect(this, &QAbstractItemView::clicked, this, [this](const QModelIndex &index) {
        if (index.column() == ButtonColumn)
            press(index);
    });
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
    if (user && index.column() == StatusColumn) {
        hint.clear();
        for (int number = 0; const Device &device : devicesOf(*user)) {
            const QRect picture = devicePlace(visualRect(index), number++, layoutDirection());
            if (picture.contains(point)) {
                hint = device.hint;
                place = picture;
            }
        }
    }
    QToolTip::showText(viewport()->mapToGlobal(point), hint.toHtmlEscaped(), viewport(), place);
}

// The server tells what everybody may know of somebody, once for each time that the mouse rests on the name.
void UsersGrid::showUserInfo(const std::shared_ptr<UserVO> &user, const QPoint &point) {
    if (std::exchange(m_tipOf, user->id()) == user->id())
        return;
    const auto failed = [](const QVariant &answer) {
        log.error("getHintPersonalData returned error {0}", answer);
    };
    const auto show = [grid = QPointer(this), id = user->id(), point, failed](const QVariant &answer) {
        if (answer.typeId() != QMetaType::QVariantList)
            return failed(answer);
        log.info("getHintPersonalData returned {0}", answer);
        QString rows;
        for (const auto &field : ParamsReader(answer.toList()).readArray<personaldata::NamedValue>())
            rows +=
                QString("<tr><td style='color:%1; padding-right:8px'>%2</td><td>%3</td></tr>")
                    .arg(theme::textMuted.name(), field->id->toHtmlEscaped(), field->name->toHtmlEscaped());
        if (!grid || grid->m_tipOf != id || rows.isEmpty())
            return;
        const QRect place = grid->visualRect(grid->indexAt(point));
        QToolTip::showText(grid->viewport()->mapToGlobal(point), "<table>" + rows + "</table>",
                           grid->viewport(), place);
    };
    PVAPI::getHintPersonalData(user->id, {.result = show, .status = failed});
}

} // namespace palvant::desktop
