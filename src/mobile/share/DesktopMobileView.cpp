#include "mobile/share/DesktopMobileView.h"

#include "core/ModelsFacade.h"
#include "lib/texts/Resource.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

namespace palvant::mobile {

DesktopMobileView::DesktopMobileView(std::shared_ptr<share::DesktopShareArea> desktop, QWidget *picture,
                                     QWidget *parent)
    : QWidget(parent), area(std::move(desktop)), m_content(new QStackedLayout(this)), m_desktop(new ZoomArea),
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
    m_content->addWidget(m_desktop);
    m_content->addWidget(m_notice);
    picture->setParent(m_desktop);
    picture->setAttribute(Qt::WA_TransparentForMouseEvents);
    connect(m_desktop, &ZoomArea::placed, picture,
            [this, picture] { picture->setGeometry(m_desktop->place().toRect()); });
    connect(m_desktop, &ZoomArea::doubleTapped, this, [this] { area->fit = !area->fit; });
    connect(area.get(), &Record::fieldChanged, this, [this](const QString &field) { follow(field); });
    setImageSizes();
}

void DesktopMobileView::follow(const QString &field) {
    if (field == area->fit.name())
        setFit();
    else if (field == area->imgWidth.name() || field == area->imgHeight.name())
        setImageSizes();
    else if (field == area->userId.name() || field == area->translating.name() ||
             field == area->isSuspend.name() || field == area->isBackTranslation.name())
        setInfoText();
}

void DesktopMobileView::setImageSizes() {
    if (area->imgWidth <= 0 || area->imgHeight <= 0)
        return;
    m_desktop->setPageSize(QSizeF(area->imgWidth, area->imgHeight));
    setFit();
}

void DesktopMobileView::setFit() {
    m_desktop->setScale(area->fit ? 1 : m_desktop->naturalScale());
}

// The last reason counts.
void DesktopMobileView::setInfoText() {
    QString notice;
    if (!area->translating)
        notice = text("share", "labelNoTranslation");
    else if (area->isSuspend)
        notice = text("share", "labelTranslationStopped");
    else if (area->userId() == ModelsFacade::getOwnUserId() && !area->isBackTranslation)
        notice = text("share", "labelYourTranslation");
    m_textInfo->setText(notice);
    m_textInfo2->setVisible(!area->translating);
    m_content->setCurrentWidget(notice.isEmpty() ? static_cast<QWidget *>(m_desktop) : m_notice);
    showDesktop(notice.isEmpty());
}

} // namespace palvant::mobile
