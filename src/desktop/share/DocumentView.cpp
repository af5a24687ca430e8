#include "desktop/share/DocumentView.h"

#include "desktop/share/ControlStrip.h"
#include "desktop/share/PresentationSlidePanel.h"
#include "desktop/share/SharedNumber.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/views/DocumentViewer.h"
#include "modules/share/views/WhiteBoardExtended.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ZoomArea.h"

#include <QBoxLayout>
#include <QLineEdit>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using resources::ResourceVO;
using share::DocumentShareArea;
using share::ShareModuleConst;

namespace {

const QString sharing = PermissionVO::SHARE_CONTENT_SHARING;

// Percent of the page's own size.
constexpr int least = 5, greatest = 200, zoomStep = 25;

constexpr int arrowStep = 80;
constexpr int inputWidth = 110;

} // namespace

const DocumentKind *DocumentKind::of(const QString &resourceType) {
    using Const = ShareModuleConst;
    static const DocumentKind document{
        .hasPages = true,
        .zooms = true,
        .fits = {{Const::FIT_AUTO, "fit_page", "tipFitPage", Whole},
                 {Const::FIT_WIDTH, "fit_width", "tipFitWidth", Width}},
        .namesPage = true,
    };
    static const DocumentKind presentation{.hasPages = true, .hasSlides = true, .namesPage = true};
    static const DocumentKind image{
        .zooms = true,
        .fits = {{Const::FIT_AUTO, "fit_original", "tipOriginalSize", Original},
                 {Const::FIT_PAGE, "fit_page", "tipFitPage", Whole}},
        .firstFit = Const::FIT_PAGE,
    };
    static const QHash<QString, const DocumentKind *> kinds{
        {ResourceVO::DOCUMENT, &document},
        {ResourceVO::PRESENTATION_P2F, &presentation},
        {ResourceVO::PRESENTATION_RAW, &presentation},
        {ResourceVO::PRESENTATION_ISPRING, &presentation},
        {ResourceVO::IMAGE, &image},
    };
    return kinds.value(resourceType);
}

// Some old presentations are programs, whose pages can't be shown. There is an empty page to draw on instead.
static share::SharedPage *pageOf(const std::shared_ptr<DocumentShareArea> &area, const ResourceVO &resource) {
    return resource.type == ResourceVO::PRESENTATION_ISPRING ? new share::SharedPage(area)
                                                             : new share::SharedPage(area, resource);
}

DocumentView::DocumentView(const std::shared_ptr<DocumentShareArea> &area, const ResourceVO &resource,
                           const DocumentKind &kind)
    : WhiteboardView(area, pageOf(area, resource)), shareArea(area), m_kind(kind) {
    if (!kind.firstFit.isEmpty())
        shareArea->fitType = kind.firstFit;
    auto *notice = new Label("muted", text("share", "labelHiddenFromOthers"));
    notice->setAlignment(Qt::AlignCenter);
    notice->setContentsMargins(0, dp(theme::gapSmall), 0, dp(theme::gapSmall));
    allow(notice, {sharing, shareArea->hidden});
    static_cast<QVBoxLayout *>(layout())->insertWidget(0, notice);
    if (kind.hasPages)
        addPageControls();
    if (kind.zooms)
        addZoomControls();
    addHideControl();
    addControls();
    page->surface->setFocusPolicy(Qt::StrongFocus);
    setFocusProxy(page->surface);
    page->surface->setFixed(!kind.zooms);
    connect(shareArea.get(), &Record::fieldChanged, this, &DocumentView::follow);
    showState();
}

QString DocumentView::pictureName() const {
    const QString &name = shareArea->label;
    return m_kind.namesPage ? name + '_' + QString::number(shareArea->currentPage + 1) + ".jpg" : name;
}

void DocumentView::follow(const QString &field) {
    const bool isCustom = shareArea->fitType == ShareModuleConst::FIT_CUSTOM;
    if (field == shareArea->fitType.name() || (field == shareArea->scale.name() && isCustom))
        fit();
    else if (field == shareArea->drag.name() && shareArea->drag)
        page->board->board.resetTools();
    showState();
}

void DocumentView::showState() {
    page->surface->setAccessibleName(shareArea->label);
    if (pageNumericStepper) {
        const QSignalBlocker blocker(pageNumericStepper);
        const int last = std::max<int>(1, shareArea->totalPages);
        if (pageNumericStepper->maximum() != last) // setRange() ends a press of its buttons
            pageNumericStepper->setRange(1, last);
        pageNumericStepper->setSuffix(
            shareArea->totalPages > 0 ? " / " + QString::number(shareArea->totalPages) : QString());
        pageNumericStepper->setValue(shareArea->nextPage() + 1);
    }
    if (m_kind.zooms) {
        if (!scaleInput->isModified())
            scaleInput->setText(QString::number(shareArea->scale) + '%');
        for (int i = 0; i < m_kind.fits.size(); ++i)
            m_fitButtons[i]->setSelected(shareArea->fitType == m_kind.fits[i].type);
        handCursorButton->setSelected(shareArea->drag);
        page->surface->setHand(shareArea->drag);
    }
    show_hide_button->setPicture(shareArea->hidden ? "eye" : "eye_off");
    show_hide_button->setTip(text("share", shareArea->hidden ? "tipShow" : "tipHide"));
}

// --- Its pages

void DocumentView::addPageControls() {
    pageNumericStepper = new SharedNumber;
    pageNumericStepper->setKeyboardTracking(false);
    pageNumericStepper->setAccessibleName(text("share", "labelPage"));
    pageNumericStepper->setToolTip(text("share", "labelPage"));
    connect(pageNumericStepper, &QSpinBox::valueChanged, this,
            [this](int number) { PVAPI::shareSetPageOnServer(shareArea->id, number - 1); });
    permissions::follow(pageNumericStepper, {sharing}, &QWidget::setEnabled);
    control->add(pageNumericStepper);
    if (!m_kind.hasSlides)
        return;
    auto *slidesButton = control->addToggle("slides", "tipSlides");
    const auto showSlides = [this, slidesButton] { slidesButton->setSelected(shareArea->isShowSlides); };
    connect(shareArea.get(), &Record::fieldChanged, slidesButton, showSlides);
    connect(slidesButton, &QAbstractButton::clicked, this,
            [this](bool shown) { shareArea->isShowSlides = shown; });
    allow(slidesButton, {sharing});
    showSlides();
    auto *slidePanel = new PresentationSlidePanel(shareArea);
    allow(slidePanel, {shareArea->isShowSlides});
    row->insertWidget(0, slidePanel);
    if (page->viewer)
        connect(page->viewer, &share::DocumentViewer::complete, slidePanel,
                [this, slidePanel] { slidePanel->setPages(page->viewer->pages()); });
}

void DocumentView::keyPressEvent(QKeyEvent *event) {
    const int step = dp(arrowStep), screen = page->surface->height() - step;
    struct Way {
        QPoint scroll;
        int turn;
    };
    const QHash<int, Way> ways{
        {Qt::Key_Up, {{0, -step}, 0}},           {Qt::Key_Down, {{0, step}, 0}},
        {Qt::Key_Left, {{-step, 0}, -1}},        {Qt::Key_Right, {{step, 0}, 1}},
        {Qt::Key_PageUp, {{0, -screen}, -1}},    {Qt::Key_PageDown, {{0, screen}, 1}},
        {Qt::Key_Backspace, {{0, -screen}, -1}}, {Qt::Key_Space, {{0, screen}, 1}},
    };
    const auto way = ways.find(event->key());
    // Whoever has chosen the text tool may type before there is a frame for the text. That turns no page.
    const auto *tool = page->board->board.activeTool();
    const bool isTyped = tool && tool->type == whiteboard::ToolsNames::TEXT && !event->text().isEmpty();
    if (way == ways.end() || isTyped)
        return WhiteboardView::keyPressEvent(event);
    const QRectF before = page->surface->place();
    page->surface->scrollBy(way->scroll);
    if (page->surface->place() == before && way->turn != 0)
        page->turn(way->turn);
}

// --- Its size

void DocumentView::addZoomControls() {
    page->surface->setLimits(least, greatest);
    connect(control->addButton("minus", "tipZoomOut"), &QAbstractButton::clicked, this, [this] {
        const double scale = shareArea->scale;
        zoomTo(scale > least + zoomStep ? scale - zoomStep : least);
    });
    scaleInput = new QLineEdit;
    scaleInput->setFixedWidth(dp(inputWidth));
    scaleInput->setAlignment(Qt::AlignCenter);
    scaleInput->setAccessibleName(text("share", "labelZoom"));
    scaleInput->setToolTip(text("share", "labelZoom"));
    connect(scaleInput, &QLineEdit::editingFinished, this, &DocumentView::zoomAsTyped);
    control->add(scaleInput);
    connect(control->addButton("plus", "tipZoomIn"), &QAbstractButton::clicked, this, [this] {
        const double scale = shareArea->scale;
        zoomTo(scale <= greatest - zoomStep ? scale + zoomStep : greatest);
    });
    for (const DocumentKind::Fit &fit : m_kind.fits) {
        ToggleButtonWithIcon *button = control->addToggle(fit.picture, fit.tip);
        connect(button, &QAbstractButton::clicked, this, [this, &fit] {
            shareArea->fitType = fit.type;
            showState();
        });
        m_fitButtons << button;
    }
    handCursorButton = control->addToggle("move", "tipHand");
    connect(handCursorButton, &QAbstractButton::clicked, this, [this](bool drag) { shareArea->drag = drag; });
    connect(&page->board->board, &whiteboard::WhiteBoard::toolChosen, this, [this] {
        if (page->board->board.activeTool())
            shareArea->drag = false;
    });

    connect(page, &share::SharedPage::pageShown, this, [this] {
        if (!std::exchange(m_hasPage, true))
            fit();
        page->surface->scrollToStart();
    });
    connect(page->surface, &ZoomArea::placed, this, [this] {
        if (m_hasPage)
            shareArea->scale = std::round(page->surface->percent());
    });
    connect(page->surface, &ZoomArea::zoomed, this,
            [this] { shareArea->fitType = ShareModuleConst::FIT_CUSTOM; });
}

void DocumentView::fit() {
    ZoomArea &surface = *page->surface;
    if (!m_hasPage)
        return;
    // `scale` is rounded. A page that was zoomed by fingers or the wheel must not jump to the rounded value.
    if (shareArea->fitType == ShareModuleConst::FIT_CUSTOM) {
        if (std::round(surface.percent()) != shareArea->scale)
            surface.setPercent(shareArea->scale);
        return;
    }
    const auto fit = std::ranges::find(m_kind.fits, shareArea->fitType(), &DocumentKind::Fit::type);
    const DocumentKind::Size size = fit == m_kind.fits.end() ? DocumentKind::Whole : fit->size;
    if (size == DocumentKind::Width)
        surface.fitWidth();
    else if (size == DocumentKind::Original)
        surface.setPercent(100);
    else
        surface.setScale(1);
}

void DocumentView::zoomTo(double percent) {
    shareArea->fitType = ShareModuleConst::FIT_CUSTOM;
    shareArea->scale = percent;
}

void DocumentView::zoomAsTyped() {
    if (!scaleInput->isModified())
        return;
    const QString typed = scaleInput->text().remove('%').replace(',', '.').trimmed();
    bool isNumber = true;
    const double percent = typed.isEmpty() ? 0 : typed.toDouble(&isNumber);
    zoomTo(isNumber && std::isfinite(percent) ? std::clamp<double>(std::round(percent), least, greatest)
                                              : shareArea->scale());
    scaleInput->setText(QString::number(shareArea->scale) + '%');
}

// --- Who can see it

void DocumentView::addHideControl() {
    show_hide_button = control->addButton("eye_off", "tipHide");
    allow(show_hide_button, {sharing});
    connect(show_hide_button, &QAbstractButton::clicked, this, [this] {
        const auto setHidden = [id = shareArea->id()](bool hidden) {
            PVAPI::shareChangeAreaParameterOnServer(id, "hidden", hidden);
        };
        if (shareArea->hidden)
            return setHidden(false);
        AlertEX::show({.message = text("share", "messAlertHideMessage"),
                       .title = text("share", "labelAlertHideTitle"),
                       .buttons = AlertEX::OK | AlertEX::CANCEL,
                       .okLabel = text("share", "btnHide"),
                       .cancelLabel = text("share", "btnCancel"),
                       .okHandler = [setHidden] { setHidden(true); }});
    });
}

} // namespace palvant::desktop
