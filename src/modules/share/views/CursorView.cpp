#include "modules/share/views/CursorView.h"

#include "modules/personaldata/PersonalDataFacade.h"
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
static constexpr int step = 200; // milliseconds: as often as whoever moves it tells the others

CursorView::CursorView(std::shared_ptr<WhiteBoardShareArea> area, QWidget *parent)
    : QWidget(parent), m_area(std::move(area)) {
    setAttribute(Qt::WA_TransparentForMouseEvents);
    m_way.setDuration(step);
    connect(&m_way, &QVariantAnimation::valueChanged, this, [this](const QVariant &point) {
        m_point = point.toPointF();
        setPage(m_page);
    });
    connect(&m_area->cursorModel, &Record::fieldChanged, this, &CursorView::follow);
    follow();
}

void CursorView::setPage(const QRectF &page) {
    m_page = page;
    move((page.topLeft() + QPointF(m_point.x() * page.width(), m_point.y() * page.height())).toPoint());
}

void CursorView::follow() {
    const CursorModelVO &cursor = m_area->cursorModel;
    m_name = ModelsFacade::getUserName(cursor.userId).left(longestName).simplified();
    const int nameWidth = theme::widthOf(m_name, theme::font()) + dp(gap + 2 * theme::gap);
    resize(dp(mark) + (m_name.isEmpty() ? 0 : nameWidth), dp(mark));
    setAccessibleName(m_name);
    update();

    const bool wasShown = !isHidden();
    const QPointF target(cursor.x, cursor.y);
    const bool hasPlace = std::isfinite(target.x()) && std::isfinite(target.y());
    setVisible(cursor.isVisible && hasPlace);
    if (!hasPlace || target == std::exchange(m_target, target))
        return;
    m_way.stop();
    m_way.setStartValue(wasShown ? m_point : target);
    m_way.setEndValue(target);
    m_way.start();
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

} // namespace palvant::share
