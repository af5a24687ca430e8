#include "modules/share/views/DocumentViewer.h"

#include "lib/texts/Resource.h"
#include "lib/utils/URL.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceFiles.h"
#include "modules/share/views/PresentationPreloader.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PageView.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

#include <QBoxLayout>

namespace palvant::share {

static constexpr double ratioWithoutPage = 3. / 4;

DocumentViewer::DocumentViewer(QWidget *parent)
    : QWidget(parent), m_page(new PageView), preloader(new PresentationPreloader), reloadGroup(new QWidget),
      errorText(new Label("muted")), reloadBtn(new Button("greyButton")) {
    m_page->setReadsAhead(true);
    errorText->setWordWrap(true);
    errorText->setAlignment(Qt::AlignCenter);
    auto *column = new QVBoxLayout(reloadGroup);
    column->setSpacing(dp(theme::gap));
    column->addWidget(errorText);
    column->addWidget(reloadBtn, 0, Qt::AlignHCenter);
    auto *layers = new QGridLayout(this);
    layers->setContentsMargins(0, 0, 0, 0);
    layers->setSizeConstraint(QLayout::SetNoConstraint);
    layers->addWidget(m_page, 0, 0);
    layers->addWidget(preloader, 0, 0, Qt::AlignCenter);
    layers->addWidget(reloadGroup, 0, 0, Qt::AlignVCenter);
    connect(reloadBtn, &QAbstractButton::clicked, this, &DocumentViewer::load);
    connect(m_page, &PageView::painted, this, &DocumentViewer::painted);
    connect(&m_opening, &QFutureWatcherBase::finished, this, &DocumentViewer::opened);
    connect(&Resource::i(), &Resource::textsChanged, this, &DocumentViewer::setTexts);
    setTexts();
    turnTo(Shown::Loading);
}

void DocumentViewer::setTexts() {
    errorText->setText(text("share", "labelDocumentLoadError"));
    reloadBtn->setText(text("share", "btnReloadDocument"));
}

// --- Loading

void DocumentViewer::setSource(const QString &source, const QString &id) {
    if (m_source == source && m_id == id)
        return;
    m_source = source;
    m_id = id;
    load();
}

void DocumentViewer::load() {
    if (m_download)
        m_download->disconnect(this);
    m_opening.cancel();
    if (m_source.isEmpty())
        clear();
    preloader->setProgressBar(0);
    turnTo(Shown::Loading);
    const QUrl address = URL::toRequest(m_source);
    if (m_source.isEmpty())
        return;
    if (!isWebLink(address))
        return open(QUrl(m_source).isLocalFile() ? QUrl(m_source).toLocalFile() : m_source);
    resources::ResourceFiles &files = PVAPI::resourceGetFiles();
    if (const QString path = files.find(m_id, address); !path.isNull())
        return open(path);
    m_download = &files.fetch(m_id, address);
    connect(m_download, &resources::Download::progress, this, [this](qint64 received, qint64 total) {
        preloader->setProgressBar(total < 1 ? qQNaN() : double(received) / double(total));
    });
    connect(m_download, &resources::Download::loaded, this,
            [this, address] { open(PVAPI::resourceGetFiles().find(m_id, address)); });
    connect(m_download, &resources::Download::failed, this, &DocumentViewer::fail);
}

void DocumentViewer::open(const QString &path) {
    m_opening.setFuture(media::Pages::openLater(path));
}

void DocumentViewer::opened() {
    if (m_opening.isCanceled())
        return;
    const auto pages = m_opening.result();
    if (!pages) {
        PVAPI::resourceGetFiles().drop(m_id);
        return fail();
    }
    m_page->setPages(pages);
    gotoPage(m_currentPage);
    turnTo(Shown::Page);
    emit complete();
}

void DocumentViewer::fail() {
    turnTo(Shown::Error);
    emit loadingError();
}

void DocumentViewer::turnTo(Shown shown) {
    preloader->setVisible(shown == Shown::Loading);
    reloadGroup->setVisible(shown == Shown::Error);
}

// --- Pages

const std::shared_ptr<const media::Pages> &DocumentViewer::pages() const {
    return m_page->pages();
}

void DocumentViewer::gotoPage(int page) {
    m_currentPage = pages() ? std::clamp(page, 0, pages()->count() - 1) : page;
    if (pages())
        m_page->setPage(m_currentPage);
}

double DocumentViewer::getRatio() const {
    const QSizeF size = pageSize();
    return size.isEmpty() ? ratioWithoutPage : size.height() / size.width();
}

QImage DocumentViewer::picture(const QSize &whole) const {
    if (!pages())
        return {};
    const QSize finest = pages()->finest(m_currentPage, whole);
    QImage picture = pages()->paint(m_currentPage, finest, QRect({}, finest));
    if (picture.isNull()) { // it can't be painted once more, so it is taken as it is shown
        picture = m_page->grab().toImage().scaled(finest, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        picture.setDevicePixelRatio(1);
    }
    return picture;
}

void DocumentViewer::clear() {
    m_page->setPages(nullptr);
}

} // namespace palvant::share
