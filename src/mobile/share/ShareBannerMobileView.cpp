#include "mobile/share/ShareBannerMobileView.h"

#include "modules/share/ShareModule.h"
#include "platform/widgets/ForeignPicture.h"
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
    Banner() {
        QSizePolicy policy(QSizePolicy::Ignored, QSizePolicy::Preferred);
        policy.setHeightForWidth(true);
        setSizePolicy(policy);
    }

    void setText(const QString &text, int fontSize) {
        QFont font = theme::font();
        font.setPixelSize(dp(fontUnit * std::clamp(fontSize, 8, 72)));
        setFont(font);
        m_text = text;
        updateGeometry();
        update();
    }
    void setPicture(const QPixmap &picture) {
        m_picture = picture;
        updateGeometry();
        update();
    }

    QSize sizeHint() const override { return {0, heightForWidth(width())}; }
    int heightForWidth(int width) const override {
        return textHeight(width) + (m_picture.isNull() ? 0 : dp(leastPictureHeight));
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        QRect room = rect();
        const int tall = m_picture.isNull() ? height() : textHeight(width());
        const QRect textPlace = room.adjusted(dp(theme::margin), height() - tall, -dp(theme::margin), 0);
        painter.setPen(theme::text);
        painter.drawText(textPlace, Qt::AlignCenter | Qt::TextWordWrap, m_text);
        room.setBottom(room.bottom() - tall);
        if (m_picture.isNull())
            return;
        const QSize own = m_picture.size() / devicePixelRatioF();
        const bool fits = own.width() <= room.width() && own.height() <= room.height();
        const QSize size = fits ? own : own.scaled(room.size(), Qt::KeepAspectRatio);
        painter.setRenderHint(QPainter::SmoothPixmapTransform, !fits);
        painter.drawPixmap(QStyle::alignedRect(layoutDirection(), Qt::AlignCenter, size, room), m_picture);
    }

private:
    int textHeight(int width) const {
        if (m_text.isEmpty())
            return 0;
        const QRect room(0, 0, width - 2 * dp(theme::margin), QWIDGETSIZE_MAX);
        return fontMetrics().boundingRect(room, Qt::TextWordWrap, m_text).height() + 2 * dp(theme::gap);
    }

    QString m_text;
    QPixmap m_picture;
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
    m_banner->setText(shareArea->text, shareArea->fontSize);
    m_banner->setAccessibleName(shareArea->text->isEmpty() ? shareArea->label() : shareArea->text());
    const bool hasLink = isWebLink(shareArea->link());
    m_banner->setEnabled(hasLink);
    m_banner->setCursor(hasLink ? Qt::PointingHandCursor : Qt::ArrowCursor);
    if (std::exchange(m_resourceId, shareArea->resourceId()) == shareArea->resourceId())
        return;
    m_resource.watch(m_resourceId);
    setImage();
}

void ShareBannerMobileView::setImage() {
    const auto resource = m_resource.resource();
    const QUrl address =
        resource ? QUrl(share::ShareModule::getInstance().model()->filesAddress + resource->path) : QUrl();
    if (std::exchange(m_address, address) == address)
        return;
    m_banner->setPicture({});
    if (address.isEmpty())
        return;
    loadForeignPicture(address, this, [this, address](const QPixmap &picture) {
        if (address == m_address)
            m_banner->setPicture(picture);
    });
}

} // namespace palvant::mobile
