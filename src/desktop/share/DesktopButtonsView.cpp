#include "desktop/share/DesktopButtonsView.h"

#include "desktop/share/ShareWindowMenu.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/share/companion/DrostelEvent.h"
#include "platform/widgets/RichText.h"

namespace palvant::desktop {

using permissions::PermissionVO;
using share::DrostelEvent;
using share::ShareModule;

// Inside the button's functions, text() would mean the text of the button.
static QString alertText(const QString &key, const QStringList &values = {}) {
    return text("alerts", key, values);
}

DesktopButtonsView::DesktopButtonsView()
    : ToggleButtonWithIcon("desk"), m_model(*ShareModule::getInstance().model()) {
    setPictures("desk_off", "desk");
    permissions::allow(this, {PermissionVO::SHARE_DESKTOP});
    connect(this, &QAbstractButton::clicked, this, &DesktopButtonsView::press);
    connect(&m_model, &Record::fieldChanged, this, [this](const QString &field) {
        refresh();
        if (field != m_model.checkingDesktop.name())
            return;
        if (m_model.checkingDesktop)
            desktopTranslationShowCheckingWindow();
        else if (m_waitingMessage)
            m_waitingMessage->close();
    });
    StaticDispatcher::instance().subscribe(DrostelEvent::WRONG_VERSION, this,
                                           &DesktopButtonsView::desktopDrostelWrongVersion);
    const share::OwnDesktop *desktop = &ShareModule::getInstance().controller()->ownDesktop;
    connect(desktop, &share::OwnDesktop::companionMissing, this, [this] {
        if (m_waitingMessage)
            m_waitingMessage->setMessage(alertText("companionMissing"));
    });
    connect(&Resource::i(), &Resource::textsChanged, this, &DesktopButtonsView::refresh);
    refresh();
}

void DesktopButtonsView::refresh() {
    setSelected(m_model.translatingDesktop);
    setTip(palvant::text("share", m_model.translatingDesktop ? "tipStopDesktop" : "tipShareDesktop"));
}

void DesktopButtonsView::press() {
    refresh(); // the press has switched the button, but it must show whether the desktop is shared
    const auto &windows = m_model.shareWindowsList;
    if (m_model.translatingDesktop) {
        AlertEX::show({.message = alertText("messDesktopOff"),
                       .title = alertText("headerDesktopOff"),
                       .buttons = AlertEX::OK | AlertEX::CANCEL,
                       .okLabel = alertText("labelDesktopOff"),
                       .cancelLabel = palvant::text("controlpanel", "btnCancel"),
                       .okHandler = &PVAPI::desktopStop});
    } else if (windows.size() > 1) {
        openShareWindowMenu(this, mapToGlobal(rect().bottomLeft()),
                            [](const QString &windowId) { PVAPI::shareDesktopStart(windowId); });
    } else {
        PVAPI::shareDesktopStart(windows.isEmpty() ? QString() : windows.first()->id());
    }
}

void DesktopButtonsView::desktopTranslationShowCheckingWindow() {
    if (m_waitingMessage && m_waitingMessage->isOpen())
        return;
    const QString &version = m_model.desktopVersion;
    m_waitingMessage = AlertEX::show(
        {.message = alertText("messPrepareDesktopText" + version, {alertText("messDesktopUrl" + version)}),
         .title = alertText("labelAttention"),
         .modal = false,
         .buttons = AlertEX::CANCEL,
         .cancelLabel = palvant::text("controlpanel", "btnCancel"),
         .closeHandler = [](AlertEX::Flag) { PVAPI::shareDesktopCancel(); }});
    if (m_model.hasNewerDesktop())
        connect(m_waitingMessage->messageDisplay, &QTextBrowser::anchorClicked, &m_model,
                [] { ShareModule::getInstance().controller()->ownDesktop.installCompanion(); });
}

void DesktopButtonsView::desktopDrostelWrongVersion() {
    if (m_waitingMessage)
        m_waitingMessage->setMessage(alertText("wrongNewDesktopVersion"));
}

} // namespace palvant::desktop
