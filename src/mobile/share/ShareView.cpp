#include "mobile/share/ShareView.h"

#include "lib/clock/Clock.h"
#include "lib/texts/Resource.h"
#include "mobile/share/DocumentsMobileView.h"
#include "mobile/share/MobileAreaViewFactory.h"
#include "mobile/share/PageCallout.h"
#include "mobile/share/ShareSettingsCallout.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/DocumentShareArea.h"
#include "modules/share/model/ExternalVideoShareArea.h"
#include "modules/share/views/PointerButton.h"
#include "modules/share/views/SimpleAreaView.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

namespace palvant::mobile {

using permissions::PermissionVO;
using resources::ResourceVO;
using share::AbstractShareArea;
using share::DocumentShareArea;

static const QString sharing = PermissionVO::SHARE_CONTENT_SHARING;

static constexpr double unnoticed = 300; // milliseconds

static std::shared_ptr<DocumentShareArea> asDocument(const share::AreaPointer &area) {
    return std::dynamic_pointer_cast<DocumentShareArea>(area);
}

// Shows the last page over a new document until the new one is painted, so that the screen doesn't flicker.
// If this takes longer, the last page goes, and the participant sees how the document loads.
static void cover(const DocumentsMobileView *document, const QPixmap &lastPage) {
    auto *cover = new QLabel(document->parentWidget());
    cover->setAttribute(Qt::WA_TransparentForMouseEvents);
    cover->setPixmap(lastPage);
    cover->adjustSize();
    cover->show();
    QObject::connect(document, &DocumentsMobileView::painted, cover, &QObject::deleteLater);
    QObject::connect(document, &QObject::destroyed, cover, &QObject::deleteLater);
    auto *patience = new Timer(unnoticed, cover);
    QObject::connect(patience, &Timer::ticked, cover, &QObject::deleteLater);
    patience->start();
}

ShareView::ShareView(QWidget *parent)
    : QWidget(parent), titleLabel(new Label("strong")), nothingShared(new Label("muted")),
      controls(new QWidget), m_header(new QHBoxLayout), content(new QWidget),
      pagesCounter(new Button("greyButton")), shareSettings(new Button("greyButton")) {
    titleLabel->setContentsMargins(dp(theme::margin), 0, dp(theme::margin), 0);
    nothingShared->setAlignment(Qt::AlignCenter);
    nothingShared->setWordWrap(true);
    auto *shown = new QVBoxLayout(content);
    shown->setContentsMargins(0, 0, 0, 0);
    shown->addWidget(nothingShared);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(m_header);
    column->addWidget(content, 1);
    m_header->addWidget(titleLabel, 1);

    shareSettings->setPicture("share");
    auto *row = new QHBoxLayout(controls);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gap));
    row->addWidget(shareSettings);
    row->addWidget(pagesCounter);
    placeControls();
    connect(pagesCounter, &QAbstractButton::clicked, this, &ShareView::choosePage);
    connect(shareSettings, &QAbstractButton::clicked, this, &ShareView::openSettings);
    permissions::allow(shareSettings, {sharing});

    connect(share::ShareModule::getInstance().model(), &share::ShareModel::areasChanged, this,
            &ShareView::chooseWindow);
    connect(&ModelsFacade::getShareWindowsList(), &ObservableListBase::recordChanged, this,
            &ShareView::chooseWindow);
    connect(&ModelsFacade::getViewsSettingsList(), &ObservableListBase::recordChanged, this,
            &ShareView::chooseWindow); // somebody may hide one of them
    connect(&m_resource, &resources::ResourceWatch::changed, this, &ShareView::follow);
    connect(&Resource::i(), &Resource::textsChanged, this, [this] {
        m_shown = {};
        follow();
    });
    chooseWindow();
    permissions::follow(this, {sharing}, [this](bool) {
        closeCallout();
        follow();
    });
}

ShareView::~ShareView() {
    delete m_view; // first of all: it still changes the area, which calls follow()
}

bool ShareView::isEmpty() const {
    return !m_view && !permissions::isAllowed({sharing});
}

// --- What is shown

void ShareView::chooseWindow() {
    m_window = PVAPI::shareGetMainWindow();
    follow();
}

ShareView::Shown ShareView::choose() {
    const share::AreaPointer area =
        m_window ? PVAPI::shareGetShareAreaById(m_window->selectedAreaId) : nullptr;
    const auto document = asDocument(area);
    const auto link = std::dynamic_pointer_cast<share::ExternalVideoShareArea>(area);
    const QString resourceId = document ? document->resource() : link ? link->resourceId() : QString();
    if (std::exchange(m_resourceId, resourceId) != resourceId)
        m_resource.watch(resourceId);
    Shown shown{.area = area, .kind = area ? area->type() : QString()};
    if (document && !resourceId.isEmpty()) {
        const auto resource = m_resource.resource();
        shown.kind = resource ? resource->type() : QString();
        shown.path = resource ? resource->path() : QString();
        shown.isHidden = document->hidden && !permissions::isAllowed({sharing});
    }
    return shown;
}

void ShareView::follow() {
    const Shown shown = choose();
    if (m_shown != shown) {
        m_shown = shown;
        setView();
    }
    showState();
}

void ShareView::setView() {
    closeCallout();
    const bool isPage = qobject_cast<WhiteboardMobileView *>(m_view) && m_view->isVisible();
    const QPixmap lastPage = isPage ? m_view->grab() : QPixmap();
    delete m_view; // not with deleteLater(), since the next view may play the same stream
    delete m_pointerButton;
    if (m_shown.area) {
        m_view = m_shown.isHidden ? new share::SimpleAreaView(text("mobile", "areaIsHidden"))
                                  : MobileAreaViewFactory::getSimpleView(m_shown.area, m_shown.kind,
                                                                         m_resource.resource());
        placeTools();
        showTools(m_hasTools);
        content->layout()->addWidget(m_view);
        if (const auto *document = qobject_cast<DocumentsMobileView *>(m_view); document && isPage)
            cover(document, lastPage);
    }
    if (const auto *drawn = qobject_cast<WhiteboardMobileView *>(m_view)) {
        connect(drawn, &WhiteboardMobileView::toolChosen, this, &ShareView::changed);
        const auto board = std::static_pointer_cast<share::WhiteBoardShareArea>(m_shown.area);
        m_pointerButton = new share::PointerButton(board, "blueButton", controls);
        static_cast<QBoxLayout *>(controls->layout())->insertWidget(1, m_pointerButton);
    }
    nothingShared->setVisible(!m_view);
    emit changed();
}

void ShareView::showState() {
    // The name may already say what the host hides.
    titleLabel->setText(m_shown.isHidden ? text("share", "labelNotActiveTraslation")
                        : m_shown.area   ? m_shown.area->label()
                                         : QString());
    if (m_view)
        m_view->setAccessibleName(titleLabel->text());
    const auto document = asDocument(m_shown.area);
    const int total = document && !m_shown.isHidden ? document->totalPages() : 0;
    const QString page = QString::number(document ? document->currentPage + 1 : 0);
    pagesCounter->setVisible(total > 1);
    pagesCounter->setText(page + " / " + QString::number(total));
    pagesCounter->setAccessibleName(text("mobile", "pageOf", {page, QString::number(total)}));
    pagesCounter->setEnabled(permissions::isAllowed({sharing}));
    shareSettings->setAccessibleName(text("mobile", "manageShare"));
}

// --- The controls

bool ShareView::isDrawing() const {
    const auto *board = qobject_cast<WhiteboardMobileView *>(m_view);
    return board && board->isVisible() && board->isDrawing();
}

void ShareView::showTools(bool areShown) {
    m_hasTools = areShown;
    if (auto *board = qobject_cast<WhiteboardMobileView *>(m_view))
        board->showTools(areShown);
}

void ShareView::placeTools() {
    if (auto *board = qobject_cast<WhiteboardMobileView *>(m_view))
        board->setUpright(window()->height() > window()->width());
}

void ShareView::resizeEvent(QResizeEvent *) {
    placeTools();
}

void ShareView::placeControls(QBoxLayout *row) {
    const int around = row ? 0 : dp(theme::gapSmall);
    m_header->setContentsMargins(0, around, around, around);
    QBoxLayout *place = row ? row : m_header;
    if (place->indexOf(controls) < 0)
        place->addWidget(controls); // this also takes them out of the other layout
    // The page counter isn't always there. It is at the free end, so that the other controls don't move.
    static_cast<QBoxLayout *>(controls->layout())
        ->setDirection(row ? QBoxLayout::LeftToRight : QBoxLayout::RightToLeft);
}

void ShareView::closeCallout() {
    if (m_callout)
        m_callout->close();
}

void ShareView::choosePage() {
    const auto document = asDocument(m_shown.area);
    auto *callout = new PageCallout(pagesCounter, document->totalPages, document->currentPage + 1);
    connect(callout, &PageCallout::chosen, this,
            [id = document->id()](int page) { PVAPI::shareSetPageOnServer(id, page - 1); });
    connect(document.get(), &Record::fieldChanged, callout,
            [callout, area = document.get()] { callout->setCurrentPage(area->currentPage + 1); });
    callout->open(this);
    m_callout = callout;
}

void ShareView::openSettings() {
    auto *callout = new ShareSettingsCallout(shareSettings);
    connect(callout, &ShareSettingsCallout::areaChosen, this, [this](const QString &areaId) {
        if (m_window)
            PVAPI::shareSetActiveAreaOnServer(m_window->id, areaId);
    });
    connect(callout, &ShareSettingsCallout::resourceChosen, this,
            [this](const auto &resource) { openResource(*resource); });
    connect(callout, &ShareSettingsCallout::closeChosen, this, [this] {
        if (m_window)
            PVAPI::shareRemoveArea(m_window->id, m_window->selectedAreaId);
    });
    callout->open(this);
    m_callout = callout;
}

void ShareView::openResource(const ResourceVO &resource) {
    if (resource.type == ResourceVO::URL && !resource.isYouTubeUrl())
        openWebLink(resource.originalPath());
    else
        PVAPI::shareResourceSelectFromBlock({resource.id}, {});
}

} // namespace palvant::mobile
