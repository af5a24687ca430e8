#include "modules/share/views/BannerPage.h"

#include "modules/share/ShareFacade.h"
#include "modules/share/views/DocumentViewer.h"
#include "platform/widgets/LongText.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/WebLink.h"

#include <QAbstractButton>
#include <QScrollArea>

namespace palvant::share {

static constexpr int leastPictureHeight = 240;
static constexpr double fontUnit = 2.5; // one unit of the area's font size, in design pixels

// Shows the picture above the text. If there is too little room, the picture becomes smaller.
class BannerPage::Banner final : public QAbstractButton {
public:
    Banner() : viewer(new DocumentViewer(this)) {
        QSizePolicy policy(QSizePolicy::Ignored, QSizePolicy::Preferred);
        policy.setHeightForWidth(true);
        setSizePolicy(policy);
        connect(viewer, &DocumentViewer::complete, this, &Banner::place);
    }

    DocumentViewer *const viewer;

    void setText(const QString &text, const QFont &font) {
        m_text = shownPart(text);
        setFont(fontFor(m_text, font));
        updateGeometry();
        place();
        update();
    }

    QSize sizeHint() const override { return {0, heightForWidth(width())}; }
    int heightForWidth(int width) const override {
        return textHeight(width) + (hasPicture() ? dp(leastPictureHeight) : 0);
    }

protected:
    void resizeEvent(QResizeEvent *) override { place(); }
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        const int tall = hasPicture() ? textHeight(width()) : height();
        const QRect room(dp(theme::margin), height() - tall, width() - 2 * dp(theme::margin), tall);
        painter.setPen(theme::text);
        QTextOption lines(Qt::AlignCenter);
        lines.setWrapMode(wrapModeFor(m_text));
        painter.drawText(room, m_text, lines);
        if (QStyleOptionButton option; option.initFrom(this), showsKeyboardFocus(option))
            paintFocus(painter, rect(), theme::radiusSmall);
    }

private:
    bool hasPicture() const { return !viewer->source().isEmpty(); }

    int textHeight(int width) const {
        if (m_text.isEmpty())
            return 0;
        return heightOfLines(m_text, font(), width - 2 * dp(theme::margin)) + 2 * dp(theme::gap);
    }

    void place() {
        viewer->setVisible(hasPicture());
        const QRect room = rect().adjusted(0, 0, 0, -textHeight(width()));
        QSize size = room.size();
        if (viewer->presentationLoaded()) {
            const QSizeF own =
                QSizeF(viewer->getCurrentPageWidth(), viewer->getCurrentPageHeight()) / devicePixelRatioF();
            const bool fits = own.width() <= room.width() && own.height() <= room.height();
            size = (fits ? own : own.scaled(room.size(), Qt::KeepAspectRatio)).toSize();
        }
        viewer->setGeometry(QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, size, room));
    }

    QString m_text;
};

BannerPage::BannerPage(std::shared_ptr<BannerShareArea> area, QWidget *parent)
    : QWidget(parent), shareArea(std::move(area)), m_banner(new Banner) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(scrollArea(m_banner));
    connect(m_banner, &QAbstractButton::clicked, this, [this] { openWebLink(shareArea->link()); });
    connect(&m_resource, &resources::ResourceWatch::changed, this, &BannerPage::setImage);
    connect(shareArea.get(), &Record::fieldChanged, this, &BannerPage::follow);
    follow();
}

QFont BannerPage::fontOf(const BannerShareArea &area) {
    QFont font = theme::font();
    font.setPixelSize(dp(fontUnit * std::clamp<int>(area.fontSize, LEAST_FONT, GREATEST_FONT)));
    return font;
}

void BannerPage::follow() {
    if (std::exchange(m_resourceId, shareArea->resourceId()) != shareArea->resourceId()) {
        m_resource.watch(m_resourceId);
        setImage();
    }
    m_banner->setText(shareArea->text, fontOf(*shareArea));
    m_banner->setAccessibleName(shareArea->text->isEmpty() ? shareArea->label() : shareArea->text());
    const bool hasLink = isWebLink(shareArea->link());
    m_banner->setFocusPolicy(hasLink ? Qt::StrongFocus : Qt::NoFocus);
    m_banner->setCursor(hasLink ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void BannerPage::setImage() {
    const auto resource = m_resource.resource();
    m_banner->viewer->setSource(resource ? PVAPI::shareGetSource(*resource) : QString(), m_resourceId);
    m_banner->updateGeometry();
}

} // namespace palvant::share
