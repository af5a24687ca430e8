#include "modules/share/views/DesktopView.h"

#include "core/ModelsFacade.h"
#include "core/PlayerType.h"
#include "lib/texts/Resource.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::share {

DesktopView::DesktopView(std::shared_ptr<DesktopShareArea> desktop, QWidget *picture, QWidget *parent)
    : QWidget(parent), area(std::move(desktop)), surface(new ZoomArea), m_content(new QStackedLayout(this)),
      m_notice(new QWidget), m_textInfo(new Label("title")),
      m_textInfo2(new Label("muted", text("share", "labelNoTranslationHint"))) {
    auto *column = new QVBoxLayout(m_notice);
    column->setSpacing(dp(theme::gap));
    column->addStretch();
    for (Label *line : {m_textInfo, m_textInfo2}) {
        line->setWordWrap(true);
        line->setAlignment(Qt::AlignCenter);
        column->addWidget(line);
    }
    column->addStretch();
    m_content->addWidget(surface);
    m_content->addWidget(m_notice);
    picture->setParent(surface);
    picture->setAttribute(Qt::WA_TransparentForMouseEvents);
    connect(surface, &ZoomArea::placed, picture,
            [this, picture] { picture->setGeometry(surface->place().toRect()); });
    if (PlayerType::isMobile())
        connect(surface, &ZoomArea::doubleTapped, this, [this](const QPointF &point) {
            m_tapped = point;
            area->fit = !area->fit;
        });
    connect(area.get(), &Record::fieldChanged, this, [this](const QString &field) { follow(field); });
    setImageSizes();
}

void DesktopView::follow(const QString &field) {
    if (field == area->fit.name())
        setFit();
    else if (field == area->imgWidth.name() || field == area->imgHeight.name())
        setImageSizes();
    else if (field == area->userId.name() || field == area->translating.name() ||
             field == area->isSuspend.name() || field == area->isBackTranslation.name())
        setInfoText();
}

void DesktopView::setImageSizes() {
    if (area->imgWidth <= 0 || area->imgHeight <= 0)
        return;
    surface->setPageSize(QSizeF(area->imgWidth, area->imgHeight));
    setFit();
}

void DesktopView::setFit() {
    const double scale = area->fit ? 1 : surface->naturalScale();
    if (const auto point = std::exchange(m_tapped, {}))
        surface->zoomTo(scale, *point);
    else
        surface->setScale(scale);
}

void DesktopView::setInfoText() {
    QString notice;
    if (!area->translating)
        notice = text("share", "labelNoTranslation");
    else if (area->isSuspend)
        notice = text("share", "labelTranslationStopped");
    else if (area->userId() == ModelsFacade::getOwnUserId() && !area->isBackTranslation)
        notice = text("share", "labelYourTranslation");
    m_textInfo->setText(notice);
    m_textInfo2->setVisible(!area->translating);
    m_content->setCurrentWidget(notice.isEmpty() ? static_cast<QWidget *>(surface) : m_notice);
    showDesktop(notice.isEmpty());
    emit desktopShown(notice.isEmpty());
}

} // namespace palvant::share
