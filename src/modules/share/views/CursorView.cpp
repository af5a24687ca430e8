#include "modules/share/views/CursorView.h"

#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant::share {

static constexpr int mark = 60;
static constexpr int gap = 4;
static constexpr int nameHeight = 44;
static constexpr int longestName = 40;
static constexpr int staysOnPage = 5; // at least so many pixels of the mark stay on the page
static constexpr int farthest = 100;  // a place that is so many pages away is taken for an error
static constexpr int step = 200; // how often a participant who moves the pointer sends it, in milliseconds

CursorView::CursorView(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)) {
    setAttribute(Qt::WA_AcceptTouchEvents);
    setCursor(Qt::OpenHandCursor);
    inEachLanguage(this, [this] { setToolTip(text("whiteboard", "dragPointer")); });
    m_way.setDuration(step);
    connect(&m_way, &QVariantAnimation::valueChanged, this, [this](const QVariant &point) {
        m_point = point.toPointF();
        place();
    });
    connect(&m_press, &PressCapture::moved, this, &CursorView::moveTo);
    connect(&m_press, &PressCapture::released, this, &CursorView::letGo);
    connect(&m_press, &PressCapture::lost, this, &CursorView::letGo);
    m_sending.setInterval(step);
    connect(&m_sending, &QTimer::timeout, this, [this] { send(); });
    connect(&m_area->cursorModel, &Record::fieldChanged, this, [this] { m_pass.mark(); });
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this, &CursorView::showHolder);
    permissions::follow(this, {permissions::PermissionVO::SHARE_POINTER}, &CursorView::allowTaking);
    follow();
}

// If this participant holds the pointer, it is released. Otherwise nobody else could take it any more.
CursorView::~CursorView() {
    letGo();
}

void CursorView::setPage(const QRectF &page) {
    m_page = page;
    place();
}

void CursorView::place() {
    const QPoint corner =
        (m_page.topLeft() + QPointF(m_point.x() * m_page.width(), m_point.y() * m_page.height())).toPoint();
    const int side = dp(std::max<int>(mark, theme::touch));
    QRect grip(corner, QSize(side, side)), name;
    if (!m_name.isEmpty())
        name = {corner.x() + dp(mark + gap), corner.y(),
                theme::widthOf(m_name, theme::font()) + dp(2 * theme::gap), dp(nameHeight)};
    QRect whole = grip | name;
    // Near an edge, the name and the part that a finger can press are moved inwards.
    if (const QRect room = parentWidget()->rect(); room.contains(corner)) {
        grip.moveRight(std::min(grip.right(), room.right()));
        grip.moveBottom(std::min(grip.bottom(), room.bottom()));
        if (name.right() > room.right() && corner.x() >= name.width() + dp(gap))
            name.moveRight(corner.x() - dp(gap));
        name.moveBottom(std::min(name.bottom(), room.bottom()));
        whole = QRect(corner, QSize(dp(mark), dp(mark))) | grip | name;
    }
    setGeometry(whole);
    m_mark = corner - whole.topLeft();
    m_namePlace = name.translated(-whole.topLeft());
    update();
}

void CursorView::follow() {
    const CursorModelVO &cursor = m_area->cursorModel;
    const bool wasShown = !isHidden();
    const QPointF target(cursor.x, cursor.y);
    const bool hasPlace = std::abs(target.x()) < farthest && std::abs(target.y()) < farthest;
    showHolder();
    setVisible(cursor.isVisible && hasPlace);
    if (!hasPlace || target == std::exchange(m_target, target))
        return;
    // The server sends the participant's own moves back, but later. They must not move the pointer again.
    if (wasShown && (isMoving() || cursor.userId() == ModelsFacade::getOwnUserId()))
        return;
    m_way.stop();
    m_way.setStartValue(wasShown ? m_point : target);
    m_way.setEndValue(target);
    m_way.start();
}

// The participant can also take the pointer if its holder has left the room, or if they hold it themselves in
// another view.
void CursorView::showHolder() {
    const QString holder = m_area->cursorModel.userId;
    const bool isTaken = ModelsFacade::getUserById(holder) && holder != ModelsFacade::getOwnUserId();
    setAttribute(Qt::WA_TransparentForMouseEvents, !isMoving() && (!m_mayMove || isTaken));
    m_name = ModelsFacade::getUserName(holder).left(longestName).simplified();
    setAccessibleName(m_name);
    place();
}

void CursorView::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    // Filled and with a dark edge, it can be seen on every page.
    const QSize size(dp(mark), dp(mark));
    painter.drawPixmap(m_mark, picture("pointer_hand", theme::danger, size, devicePixelRatioF()));
    painter.drawPixmap(m_mark,
                       picture("share32_pointer_ico", theme::textOnDanger, size, devicePixelRatioF()));
    if (m_name.isEmpty())
        return;
    paintPanel(painter, m_namePlace, theme::shade, theme::radiusSmall);
    painter.setPen(theme::text);
    painter.drawText(m_namePlace, Qt::AlignCenter, m_name);
}

// --- The participant drags the pointer

void CursorView::allowTaking(bool isAllowed) {
    if (!isAllowed)
        letGo();
    m_mayMove = isAllowed;
    showHolder();
}

bool CursorView::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::TouchBegin:
        pickUp(static_cast<QTouchEvent *>(event)->points().first().globalPosition());
        return true;
    case QEvent::TouchUpdate:
        moveTo(static_cast<QTouchEvent *>(event)->points().first().globalPosition());
        return true;
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        letGo();
        return true;
    default:
        return QWidget::event(event);
    }
}

void CursorView::mousePressEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return;
    pickUp(event->globalPosition());
    m_press.start();
}

void CursorView::hideEvent(QHideEvent *) {
    letGo();
}

void CursorView::pickUp(QPointF point) {
    m_grip = mapFromGlobal(point) - m_mark;
    m_hasSent = false;
    m_way.stop();
    m_sending.start();
    // Until the pointer is released, other fingers can't move the page.
    parentWidget()->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_area->cursorModel.userId = ModelsFacade::getOwnUserId();
    send();
}

void CursorView::moveTo(QPointF point) {
    if (!isMoving() || m_page.isEmpty())
        return;
    const QPointF corner = parentWidget()->mapFromGlobal(point) - m_grip - m_page.topLeft();
    const auto part = [](double at, double length) {
        return std::clamp(at, 0., std::max(0., length - staysOnPage)) / length;
    };
    m_point = {part(corner.x(), m_page.width()), part(corner.y(), m_page.height())};
    place();
}

void CursorView::letGo() {
    if (!isMoving())
        return;
    m_sending.stop();
    parentWidget()->setAttribute(Qt::WA_TransparentForMouseEvents, false);
    m_area->cursorModel.userId = QString();
    send(m_hasSent);
}

// The place isn't written into the record: only the server changes it there.
void CursorView::send(bool always) {
    const CursorModelVO &cursor = m_area->cursorModel;
    if (!always && m_point == QPointF(cursor.x, cursor.y))
        return;
    const auto sent = cursor.clone();
    sent->x = m_point.x();
    sent->y = m_point.y();
    sent->userId = isMoving() ? ModelsFacade::getOwnUserId() : QString();
    PVAPI::shareSendCursorData(*sent);
    m_hasSent = true;
}

} // namespace palvant::share
