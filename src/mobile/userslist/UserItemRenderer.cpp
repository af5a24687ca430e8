#include "mobile/userslist/UserItemRenderer.h"

#include "lib/records/ObservableList.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/views/UserPictures.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Styles.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant::mobile {

using userslist::UserVO;

namespace {

constexpr int roleIcon = 32;

// Divides a row into pieces: first() takes a piece at its beginning, last() one at its end.
class Row {
public:
    Row(const QRect &whole, Qt::LayoutDirection direction)
        : m_whole(whole), m_left(whole), m_direction(direction) {}

    QRect first(int width) {
        const QRect piece(m_left.left(), m_left.top(), width, m_left.height());
        m_left.setLeft(piece.right() + 1);
        return visual(piece);
    }
    QRect last(int width) {
        const QRect piece(m_left.right() + 1 - width, m_left.top(), width, m_left.height());
        m_left.setRight(piece.left() - 1);
        return visual(piece);
    }
    QRect rest() const { return visual(m_left); }

private:
    QRect visual(const QRect &piece) const { return QStyle::visualRect(m_direction, m_whole, piece); }

    QRect m_whole, m_left;
    Qt::LayoutDirection m_direction;
};

void drawCentred(QPainter &painter, const QPixmap &picture, const QSize &size, const QRect &place) {
    painter.drawPixmap(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, place), picture);
}

} // namespace

void UserItemRenderer::paint(QPainter *painter, const QStyleOptionViewItem &option,
                             const QModelIndex &index) const {
    const auto record = index.data(ObservableListBase::RecordRole).value<std::shared_ptr<Record>>();
    const auto &user = static_cast<const UserVO &>(*record);
    const double ratio = painter->device()->devicePixelRatioF();
    const int side = dp(theme::iconSmall);
    const auto drawIcon = [&](const QString &styleName, const QRect &place) {
        const Style &style = styleOf(styleName);
        // A device that is off is paler than one that is on.
        painter->setOpacity(style.color == theme::textMuted ? theme::disabledOpacity : 1);
        drawCentred(*painter, picture(style.imageSource, style.color, {side, side}, ratio), {side, side},
                    place);
        painter->setOpacity(1);
    };
    painter->save();
    Row row(option.rect.adjusted(dp(theme::gap), 0, -dp(theme::gap), 0), option.direction);

    const QRect rolePlace = row.first(dp(roleIcon));
    if (const auto role = ModelsFacade::getRoleById(user.role); role && !role->icon().isNull()) {
        painter->setRenderHint(QPainter::SmoothPixmapTransform);
        const QSize size = role->icon().size().scaled(dp(roleIcon), dp(roleIcon), Qt::KeepAspectRatio);
        drawCentred(*painter, role->icon(), size, rolePlace);
    }
    row.first(dp(theme::gap));

    const int column = side + dp(theme::gapSmall);
    for (const auto &[device, status] :
         {std::pair("desk", user.desktopStatus()), std::pair("cam", user.videoStatus()),
          std::pair("mic", user.audioStatus())})
        drawIcon(userslist::deviceStyle(device, status), row.last(column));

    // The raised hand and the emotion stand right after the name.
    QStringList signs;
    if (user.hand)
        signs.append("handIco");
    if (const QString emotion = userslist::emotionStyle(user.emotions); !emotion.isEmpty())
        signs.append(emotion);
    const QFont font = theme::font();
    const int room = row.rest().width() - dp(theme::gapSmall) - int(signs.size()) * column;
    const QString name = QFontMetrics(font).elidedText(user.lineOfText(), Qt::ElideRight, room);
    painter->setFont(font);
    painter->setPen(user.id() == ModelsFacade::getOwnUserId() ? theme::accent
                    : user.name->isEmpty()                    ? theme::textMuted
                                                              : theme::text);
    painter->drawText(row.first(std::min(room, theme::widthOf(name, font))),
                      int(QStyle::visualAlignment(option.direction, Qt::AlignLeft)) | Qt::AlignVCenter, name);
    row.first(dp(theme::gapSmall));
    for (const QString &sign : signs)
        drawIcon(sign, row.first(column));
    painter->restore();
    if (showsKeyboardFocus(option))
        paintFocus(*painter, option.rect, theme::radiusSmall);
}

// The list decides how large its cells are.
QSize UserItemRenderer::sizeHint(const QStyleOptionViewItem &option, const QModelIndex &) const {
    return static_cast<const QListView *>(option.widget)->gridSize();
}

} // namespace palvant::mobile
