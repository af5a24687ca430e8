#include "mobile/share/ShareBannerMobileView.h"

#include "modules/share/ShareModule.h"
#include "modules/share/views/DocumentViewer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/TouchScroll.h"
#include "platform/widgets/WebLink.h"

#include <QAbstractButton>
#include <QScrollArea>

namespace palvant::mobile {

static constexpr int leastPictureHeight = 240;
static constexpr double fontUnit = 2.5; // design pixels

// The picture stands over the text, reduced where it has to be.
class ShareBannerMobileView::Banner final : public QAbstractButton {
public:
    Banner() : viewer(new share::DocumentViewer(this)) {
        QSizePolicy policy(QSizePolicy::Ignored, QSizePolicy::Preferred);
        policy.setHeightForWidth(true);
        setSizePolicy(policy);
        connect(viewer, &share::DocumentViewer::complete, this, &Banner::place);
    }

    share::DocumentViewer *const viewer;

    void setText(const QString &text, int fontSize) {
        QFont font = theme::font();
        font.setPixelSize(dp(fontUnit * std::clamp(fontSize, 8, 72)));
        setFont(font);
        m_text = text;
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
        painter.drawText(room, Qt::AlignCenter | Qt::TextWordWrap, m_text);
        if (QStyleOptionButton option; option.initFrom(this), showsKeyboardFocus(option))
            paintFocus(painter, rect(), theme::radiusSmall);
    }

private:
    bool hasPicture() const { return !viewer->source().isEmpty(); }

    int textHeight(int width) const {
        if (m_text.isEmpty())
            return 0;
        const QRect room(0, 0, width - 2 * dp(theme::margin), QWIDGETSIZE_MAX);
        return fontMetrics().boundingRect(room, Qt::TextWordWrap, m_text).height() + 2 * dp(theme::gap);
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

ShareBannerMobileView::ShareBannerMobileView(std::shared_ptr<share::BannerShareArea> area, QWidget *parent)
    : QWidget(parent), shareArea(std::move(area)), m_banner(new Banner) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(scrollArea(m_banner));
    connect(m_banner, &QAbstractButton::clicked, this, [this] { openWebLink(shareArea->link()); });
    connect(&m_resource, &resources::ResourceWatch::changed, this, &ShareBannerMobileView::setImage);
    connect(shareArea.get(), &Record::fieldChanged, this, &ShareBannerMobileView::follow);
    follow();
}

void ShareBannerMobileView::follow() {
    if (std::exchange(m_resourceId, shareArea->resourceId()) != shareArea->resourceId()) {
        m_resource.watch(m_resourceId);
        setImage();
    }
    m_banner->setText(shareArea->text, shareArea->fontSize);
    m_banner->setAccessibleName(shareArea->text->isEmpty() ? shareArea->label() : shareArea->text());
    const bool hasLink = isWebLink(shareArea->link());
    m_banner->setFocusPolicy(hasLink ? Qt::StrongFocus : Qt::NoFocus);
    m_banner->setCursor(hasLink ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void ShareBannerMobileView::setImage() {
    const auto resource = m_resource.resource();
    const QString &files = share::ShareModule::getInstance().model()->filesAddress;
    m_banner->viewer->setSource(resource ? files + resource->path : QString(), m_resourceId);
    m_banner->updateGeometry();
}

} // namespace palvant::mobile
