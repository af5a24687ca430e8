#include "modules/share/views/CursorView.h"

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
static constexpr int staysOnPage = 5; // pixels of the mark
static constexpr int step = 200;      // milliseconds: as often as whoever moves it tells the others

CursorView::CursorView(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)) {
    setAttribute(Qt::WA_AcceptTouchEvents);
    setCursor(Qt::OpenHandCursor);
    m_way.setDuration(step);
    connect(&m_way, &QVariantAnimation::valueChanged, this, [this](const QVariant &point) {
        m_point = point.toPointF();
        setPage(m_page);
    });
    m_sending.setInterval(step);
    connect(&m_sending, &QTimer::timeout, this, [this] { send(); });
    connect(&m_area->cursorModel, &Record::fieldChanged, this, [this] { m_pass.mark(); });
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this, &CursorView::showHolder);
    permissions::follow(this, {permissions::PermissionVO::SHARE_POINTER}, &CursorView::allowTaking);
    follow();
}

// Whoever took it lets it go, or it stays held for all others.
CursorView::~CursorView() {
    letGo();
}

void CursorView::setPage(const QRectF &page) {
    m_page = page;
    move((page.topLeft() + QPointF(m_point.x() * page.width(), m_point.y() * page.height())).toPoint());
}

void CursorView::follow() {
    const CursorModelVO &cursor = m_area->cursorModel;
    const bool wasShown = !isHidden();
    const QPointF target(cursor.x, cursor.y);
    const bool hasPlace = std::isfinite(target.x()) && std::isfinite(target.y());
    showHolder();
    setVisible(cursor.isVisible && hasPlace);
    if (!hasPlace || target == std::exchange(m_target, target))
        return;
    // The own moves come back later than they are made.
    if (wasShown && (isMoving() || cursor.userId() == ModelsFacade::getOwnUserId()))
        return;
    m_way.stop();
    m_way.setStartValue(wasShown ? m_point : target);
    m_way.setEndValue(target);
    m_way.start();
}

// It is free as well when its holder has left the room, or is this participant in another view.
void CursorView::showHolder() {
    const QString holder = m_area->cursorModel.userId;
    const bool isTaken = ModelsFacade::getUserById(holder) && holder != ModelsFacade::getOwnUserId();
    setAttribute(Qt::WA_TransparentForMouseEvents, !isMoving() && (!m_mayMove || isTaken));
    m_name = ModelsFacade::getUserName(holder).left(longestName).simplified();
    const int nameWidth = theme::widthOf(m_name, theme::font()) + dp(gap + 2 * theme::gap);
    const int side = dp(std::max<int>(mark, theme::touch));
    resize(m_name.isEmpty() ? side : std::max(side, dp(mark) + nameWidth), side);
    setAccessibleName(m_name);
    update();
}

void CursorView::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const QSize size(dp(mark), dp(mark));
    painter.drawPixmap(0, 0, picture("share32_pointer_ico", theme::danger, size, devicePixelRatioF()));
    if (m_name.isEmpty())
        return;
    const QRect place(dp(mark + gap), 0, width() - dp(mark + gap), dp(nameHeight));
    paintPanel(painter, place, theme::shade, theme::radiusSmall);
    painter.setPen(theme::text);
    painter.drawText(place, Qt::AlignCenter, m_name);
}

// --- The own drag

void CursorView::allowTaking(bool isAllowed) {
    if (!isAllowed)
        letGo();
    m_mayMove = isAllowed;
    showHolder();
}

bool CursorView::event(QEvent *event) {
    switch (event->type()) {
    case QEvent::TouchBegin:
        take(static_cast<QTouchEvent *>(event)->points().first().position());
        return true;
    case QEvent::TouchUpdate:
        moveTo(static_cast<QTouchEvent *>(event)->points().first().position());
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
    if (event->button() == Qt::LeftButton)
        take(event->position());
}

void CursorView::mouseMoveEvent(QMouseEvent *event) {
    moveTo(event->position());
}

void CursorView::mouseReleaseEvent(QMouseEvent *event) {
    if (event->button() == Qt::LeftButton)
        letGo();
}

void CursorView::hideEvent(QHideEvent *) {
    letGo();
}

void CursorView::take(QPointF place) {
    m_grip = place;
    m_hasSent = false;
    m_way.stop();
    m_sending.start();
    // Meanwhile, other fingers leave the page where it is.
    parentWidget()->setAttribute(Qt::WA_TransparentForMouseEvents);
    m_area->cursorModel.userId = ModelsFacade::getOwnUserId();
    send();
}

void CursorView::moveTo(QPointF place) {
    if (!isMoving() || m_page.isEmpty())
        return;
    const QPointF corner = mapToParent(place - m_grip) - m_page.topLeft();
    const auto part = [](double at, double length) {
        return std::clamp(at, 0., std::max(0., length - staysOnPage)) / length;
    };
    m_point = {part(corner.x(), m_page.width()), part(corner.y(), m_page.height())};
    setPage(m_page);
}

void CursorView::letGo() {
    if (!isMoving())
        return;
    m_sending.stop();
    parentWidget()->setAttribute(Qt::WA_TransparentForMouseEvents, false);
    m_area->cursorModel.userId = QString();
    send(m_hasSent);
}

// Its place on the record is the one that the server tells.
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
