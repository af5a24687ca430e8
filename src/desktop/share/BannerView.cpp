#include "desktop/share/BannerView.h"

#include "desktop/PopupManager.h"
#include "desktop/resources/ImagesPopupView.h"
#include "desktop/share/ControlStrip.h"
#include "desktop/share/SharedNumber.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "lib/utils/URL.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/views/BannerPage.h"
#include "platform/widgets/OutsidePress.h"
#include "platform/widgets/Pastable.h"

#include <QPlainTextEdit>
#include <QStackedWidget>

namespace palvant::desktop {

using permissions::PermissionVO;
using share::BannerPage;
using share::BannerShareArea;

BannerView::BannerView(std::shared_ptr<BannerShareArea> area)
    : shareArea(std::move(area)), wrapper(new QStackedWidget), textArea(new Pastable<QPlainTextEdit>),
      textFont(new SharedNumber) {
    wrapper->addWidget(new BannerPage(shareArea));
    wrapper->addWidget(textArea);
    textArea->setAccessibleName(text("share", "bannerTabLabel"));
    textArea->installEventFilter(this);
    connect(new OutsidePress(textArea), &OutsidePress::pressed, this, [this](const QWidget *on) {
        if (on != m_textButton) // this button ends the editing itself
            shareArea->edit = false;
    });
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(wrapper, 1);
    column->addWidget(createControl());
    connect(shareArea.get(), &Record::fieldChanged, this, &BannerView::follow);
    permissions::follow(this, {PermissionVO::SHARE_CONTENT_SHARING}, [this](bool mayEdit) {
        if (mayEdit || !shareArea->edit)
            return;
        textArea->setPlainText(shareArea->text);
        shareArea->edit = false;
    });
}

BannerView::~BannerView() {
    shareArea->disconnect(this);
    shareArea->edit = false;
}

QWidget *BannerView::createControl() {
    auto *control = new ControlStrip;
    connect(control->addButton("image", "tipBannerPicture"), &QAbstractButton::clicked, this,
            &BannerView::selectImage);
    m_textButton = control->addToggle("share32_text", "tipBannerText");
    connect(m_textButton, &QAbstractButton::clicked, this, &BannerView::setText);
    connect(control->addButton("link", "setBannerLink"), &QAbstractButton::clicked, this,
            &BannerView::setLink);
    control->add(textFont);
    control->addStretch();
    textFont->setRange(BannerPage::LEAST_FONT, BannerPage::GREATEST_FONT);
    textFont->setValue(shareArea->fontSize);
    textFont->setAccessibleName(text("share", "tipBannerFont"));
    textFont->setToolTip(textFont->accessibleName());
    connect(textFont, &QAbstractSpinBox::editingFinished, this, [this] {
        send([size = textFont->value()](BannerShareArea &banner) { banner.fontSize = size; });
    });
    connect(new OutsidePress(textFont), &OutsidePress::pressed, textFont, &QWidget::clearFocus);
    permissions::allow(control, {PermissionVO::SHARE_CONTENT_SHARING});
    return control;
}

void BannerView::follow(const QString &field) {
    m_textButton->setSelected(shareArea->edit);
    if (field == shareArea->edit.name())
        shareArea->edit ? beginEdit() : endEdit();
    else if (field == shareArea->fontSize.name())
        textFont->setValue(shareArea->fontSize);
    // When the server has sent the new text or picture, the banner is shown again in place of the input.
    if (!shareArea->edit && (field == shareArea->text.name() || field == shareArea->resourceId.name()))
        wrapper->setCurrentIndex(0);
}

std::shared_ptr<BannerShareArea> BannerView::wanted() const {
    const auto banner = std::static_pointer_cast<BannerShareArea>(shareArea->clone());
    m_changes.apply({}, *banner);
    return banner;
}

void BannerView::send(const Changes::Change &change) {
    const int number = m_changes.sent({}, change);
    PVAPI::shareUpdateBannerAreaOnServer(*wanted(), [self = QPointer(this), number](bool isAccepted) {
        if (self)
            self->answered(number, isAccepted);
    });
}

void BannerView::answered(int number, bool isAccepted) {
    m_changes.answered(number);
    if (isAccepted)
        return;
    // The banner is shown again as the others see it.
    textFont->setValue(shareArea->fontSize);
    if (!shareArea->edit)
        wrapper->setCurrentIndex(0);
}

// --- The picture

void BannerView::selectImage() {
    PopupManager::getInstance().showView(
        [self = QPointer(this)] {
            auto *pictures = new ImagesPopupView;
            connect(pictures, &ImagesPopupView::resourceSelected, pictures,
                    [self, pictures](const resources::ResourcePointer &picture) {
                        if (self) {
                            self->send([id = picture->id()](BannerShareArea &banner) {
                                banner.resourceId = id;
                                banner.text = QString();
                            });
                        }
                        pictures->closeView();
                    });
            return pictures;
        },
        true);
}

// --- The text

void BannerView::setText() {
    m_textButton->setSelected(shareArea->edit);
    const auto edit = [area = shareArea] { area->edit = true; };
    if (shareArea->edit)
        shareArea->edit = false;
    else if (wanted()->resourceId->isEmpty())
        edit();
    else
        AlertEX::show({.message = text("share", "removeBannerImage"),
                       .buttons = AlertEX::OK | AlertEX::CANCEL,
                       .okHandler = edit});
}

void BannerView::beginEdit() {
    textArea->setFont(BannerPage::fontOf(*shareArea));
    textArea->setPlainText(wanted()->text);
    textArea->moveCursor(QTextCursor::End);
    textArea->setReadOnly(false);
    wrapper->setCurrentWidget(textArea);
    textArea->setFocus();
    m_textButton->setFocusProxy(textArea);
}

// The input stays in place of the banner until the server has answered.
void BannerView::endEdit() {
    textArea->setReadOnly(true);
    m_textButton->setFocusProxy(nullptr);
    const QString written = textArea->toPlainText();
    // Another host may have changed the banner meanwhile. Who has typed nothing doesn't undo that.
    if (!textArea->document()->isModified() || written == wanted()->text())
        return wrapper->setCurrentIndex(0);
    send([written](BannerShareArea &banner) {
        banner.text = written;
        banner.resourceId = QString();
    });
}

bool BannerView::eventFilter(QObject *, QEvent *event) {
    const auto *focus = event->type() == QEvent::FocusOut ? static_cast<QFocusEvent *>(event) : nullptr;
    // The editing goes on if a menu or another program has the focus for a while.
    if (focus && focus->reason() != Qt::PopupFocusReason && focus->reason() != Qt::ActiveWindowFocusReason)
        shareArea->edit = false;
    return false;
}

// --- The link

void BannerView::setLink() {
    AlertEX::show({.title = text("share", "setBannerLink"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .okLabel = text("menu", "btnSave"),
                   .cancelLabel = text("menu", "btnCancel"),
                   .request = wanted()->link,
                   .prompt = "https://",
                   .okHandler = [self = QPointer(this)](const QString &typed) {
                       const QString link = typed.trimmed();
                       const bool isWhole = link.isEmpty() || !URL(link).protocol().isEmpty();
                       if (self)
                           self->send([=](BannerShareArea &banner) {
                               banner.link = isWhole ? link : "http://" + link;
                           });
                   }});
}

} // namespace palvant::desktop
