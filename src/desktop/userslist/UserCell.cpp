#include "desktop/userslist/UserCell.h"

#include "lib/texts/Resource.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/views/UserPictures.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"

#include <QTreeView>

namespace palvant::desktop {

using userslist::UserVO;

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

// For sorting: a microphone that is on counts most, then a camera, then a shared desktop.
int placeOnAir(const UserVO &user) {
    int place = 0;
    for (const Device &device : devicesOf(user))
        place = 2 * place + (device.status != UserVO::ON);
    return place;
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

QRect devicePlace(const QRect &cell, int number, Qt::LayoutDirection direction) {
    const int side = dp(theme::iconSmall);
    const QRect place(cell.left() + dp(theme::gap) + number * (side + dp(theme::gapSmall)),
                      cell.center().y() - side / 2, side, side);
    return QStyle::visualRect(direction, cell, place);
}

void draw(QPainter *painter, const QString &name, const QColor &color, const QRect &place) {
    painter->drawPixmap(place, picture(name, color, place.size(), painter->device()->devicePixelRatioF()));
}

void draw(QPainter *painter, const QString &styleName, const QRect &place) {
    if (styleName.isEmpty())
        return;
    const Style &style = styleOf(styleName);
    // A device that is off is paler than one that is on.
    painter->setOpacity(style.color == theme::textMuted ? theme::disabledOpacity : 1);
    draw(painter, style.imageSource, style.color, place);
    painter->setOpacity(1);
}

void drawRole(QPainter *painter, const UserVO &user, const QRect &place) {
    const auto role = ModelsFacade::getRoleById(user.role);
    if (!role || role->icon().isNull())
        return draw(painter, "custom_role", theme::textMuted, place);
    const QSize size = role->icon().size().scaled(place.size(), Qt::KeepAspectRatio);
    painter->save();
    painter->setRenderHint(QPainter::SmoothPixmapTransform);
    painter->drawPixmap(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, place), role->icon());
    painter->restore();
}

} // namespace

UserCell::UserCell(const QList<Kind> &columns, QObject *parent, const QString &buttonPicture)
    : QStyledItemDelegate(parent), m_columns(columns), m_button(buttonPicture) {}

int UserCell::widthOf(Kind kind) {
    const int icons = kind == Devices ? 3 : 1;
    return icons * dp(theme::iconSmall) + (icons - 1) * dp(theme::gapSmall) + 2 * dp(theme::gap);
}

void UserCell::addColumn(Columns<UserVO> &users, Kind kind) {
    const auto setPicture = [&](const QString &name) {
        users.setPicture(users.columnCount() - 1, icon(name, theme::textMuted));
    };
    switch (kind) {
    case Name:
        users.add(
            text("usersList", "columnName"), [](const UserVO &user) { return user.lineOfText(); },
            [](const UserVO &user) { return user.name(); });
        break;
    case Role:
        users.add(text("usersList", "columnRole"), roleText);
        setPicture("custom_role");
        break;
    case Emotion:
        users.add(text("usersList", "columnEmotion"), emotionText);
        setPicture("emotion");
        break;
    case Devices:
        users.add(text("usersList", "columnStatus"), devicesText, placeOnAir);
        break;
    case Hand:
        users.add(
            text("usersList", "columnHand"),
            [](const UserVO &user) { return user.hand ? text("usersList", "icoHand") : QString(); },
            [](const UserVO &user) { return !user.hand(); });
        setPicture("hand");
        break;
    case Text:
    case Button:
        break; // the view adds these columns itself
    }
}

std::shared_ptr<UserVO> UserCell::userAt(const QModelIndex &index) {
    return static_cast<const Columns<UserVO> *>(index.model())->at(index);
}

std::pair<QString, QRect> UserCell::deviceAt(const UserVO &user, const QRect &cell, const QPoint &point,
                                             Qt::LayoutDirection direction) {
    for (int number = 0; const Device &device : devicesOf(user)) {
        const QRect place = devicePlace(cell, number++, direction);
        if (place.contains(point))
            return {device.hint, place};
    }
    return {};
}

void UserCell::paint(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const {
    QStyledItemDelegate::paint(painter, option, index);
    const Kind kind = kindOf(index);
    if (kind == Text)
        return;
    const auto user = userAt(index);
    const int side = dp(theme::iconSmall);
    const QRect middle = QStyle::alignedRect(option.direction, Qt::AlignCenter, {side, side}, option.rect);
    if (kind == Button)
        draw(painter, m_button, theme::text, middle);
    else if (kind == Name)
        drawSigns(painter, option, index);
    else if (kind == Role)
        drawRole(painter, *user, middle);
    else if (kind == Emotion)
        draw(painter, userslist::emotionStyle(user->emotions), middle);
    else if (kind == Hand)
        draw(painter, user->hand ? "handIco" : "", middle);
    else if (kind == Devices)
        for (int number = 0; const Device &device : devicesOf(*user))
            draw(painter, userslist::deviceStyle(device.name, device.status),
                 devicePlace(option.rect, number++, option.direction));

    if (kind == Name || kind == Emotion || kind == Devices) {
        const int x = option.direction == Qt::LeftToRight ? option.rect.right() : option.rect.left();
        painter->fillRect(x, option.rect.top(), dp(theme::line), option.rect.height(), theme::divider);
    }
}

QStringList UserCell::signsByName(const UserVO &user, const QWidget *list) const {
    const auto *grid = qobject_cast<const QTreeView *>(list);
    const auto hasColumn = [&](Kind kind) {
        return grid && m_columns.contains(kind) && !grid->isColumnHidden(int(m_columns.indexOf(kind)));
    };
    QStringList signs;
    if (user.hand && !hasColumn(Hand))
        signs << "handIco";
    if (const QString emotion = userslist::emotionStyle(user.emotions);
        !emotion.isEmpty() && !hasColumn(Emotion))
        signs << emotion;
    return signs;
}

static int signWidth() {
    return dp(theme::gapSmall) + dp(theme::iconSmall);
}

static int textMargin(const QStyleOptionViewItem &option) {
    return option.widget->style()->pixelMetric(QStyle::PM_FocusFrameHMargin) + 1;
}

void UserCell::drawSigns(QPainter *painter, const QStyleOptionViewItem &option,
                         const QModelIndex &index) const {
    const QStringList signs = signsByName(*userAt(index), option.widget);
    if (signs.isEmpty())
        return;
    QStyleOptionViewItem name = option;
    initStyleOption(&name, index);
    const int side = dp(theme::iconSmall);
    int x = option.rect.left() + textMargin(option) + name.fontMetrics.horizontalAdvance(name.text);
    for (const QString &sign : signs) {
        const QRect place(x + dp(theme::gapSmall), option.rect.center().y() - side / 2, side, side);
        draw(painter, sign, QStyle::visualRect(option.direction, option.rect, place));
        x += signWidth();
    }
}

void UserCell::initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const {
    QStyledItemDelegate::initStyleOption(option, index);
    const Kind kind = kindOf(index);
    if (kind != Name && kind != Text)
        option->text.clear();
    if (kind != Name)
        return;
    const auto user = userAt(index);
    if (const qsizetype signs = signsByName(*user, option->widget).size())
        option->text = option->fontMetrics.elidedText(option->text, Qt::ElideRight,
                                                      option->rect.width() - 2 * textMargin(*option) -
                                                          int(signs) * signWidth());
    if (user->id() == ModelsFacade::getOwnUserId())
        option->palette.setColor(QPalette::Text, theme::accent);
    else if (user->name->isEmpty())
        option->palette.setColor(QPalette::Text, theme::textMuted);
}

} // namespace palvant::desktop
