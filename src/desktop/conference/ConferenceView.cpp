#include "desktop/conference/ConferenceView.h"

#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "desktop/conference/TranslationsArea.h"
#include "desktop/controlpanel/SettingsView.h"
#include "desktop/wizards/miccam/MicCamSettingsModule.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/Menus.h"

#include <QActionGroup>

namespace palvant::desktop {

using conference::ConferenceSettings;
using permissions::allow;
using permissions::PermissionVO;

ConferenceView::ConferenceView(const controlpanel::ViewSettingsPointer &settings)
    : ResizableWindowExtended(settings), m_model(PVAPI::conferenceGetConferenceModel()),
      confSettingsButton(new ButtonWithIcon("settings")), addStreamEmptyButton(new AddButton),
      presence(new ToggleButtonWithIcon("people")), camSettings(new ButtonWithIcon("cam_settings")),
      micSettings(new ButtonWithIcon("mic_settings")), wizards(new ButtonWithIcon("headset")) {
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(new TranslationsArea, 1);
    column->addWidget(createControlPanel());
    setContent(content);
    spreadContent(); // so that two places fit beside each other in the smallest window
    addButton(confSettingsButton);
    addToTitle(addStreamEmptyButton);
    openByButton(confSettingsButton, createHeaderMenu(), Qt::AlignRight);
    connect(addStreamEmptyButton, &QAbstractButton::clicked, this, [] { PVAPI::addTranslationWindow(); });
    allow(confSettingsButton, {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
    allow(addStreamEmptyButton, {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
    StaticDispatcher::instance().subscribe(SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS, this,
                                           &ConferenceView::limitReached);
    connect(&Resource::i(), &Resource::textsChanged, this, &ConferenceView::setTexts);
    setTexts();
}

void ConferenceView::setTexts() {
    setWindowTitle(text("desktop", viewSettigns->name));
    confSettingsButton->setTip(text("conference", "labelModeration"));
    addStreamEmptyButton->setTip(text("conference", "labelAddSlot"));
    camSettings->setTip(text("conference", "labelCamSettings"));
    micSettings->setTip(text("conference", "labelMicSettings"));
    wizards->setTip(text("wizards", "titleMicCam"));
    showPresence();
}

QMenu *ConferenceView::createHeaderMenu() {
    auto *menu = new QMenu(this);
    auto *moderationGroup = new QActionGroup(menu);
    const auto add = [&](const QString &mode) {
        QAction *entry = menu->addAction({}, this, [mode] { PVAPI::setConferenceModeration(mode); });
        entry->setCheckable(true);
        moderationGroup->addAction(entry);
        return entry;
    };
    QAction *premoderation = add(ConferenceSettings::PREMODERATION);
    QAction *postmoderation = add(ConferenceSettings::POSTMODERATION);
    inEachLanguage(menu, [=] {
        premoderation->setText(text("conference", "premoderation"));
        postmoderation->setText(text("conference", "postmoderation"));
    });
    connect(menu, &QMenu::aboutToShow, this, [=, this] {
        (m_model.getModeration() == ConferenceSettings::PREMODERATION ? premoderation : postmoderation)
            ->setChecked(true);
    });
    return menu;
}

// --- The participant's own presence and devices

QWidget *ConferenceView::createControlPanel() {
    auto *conferenceControlPanel = new QWidget(this);
    auto *row = new QHBoxLayout(conferenceControlPanel);
    row->setContentsMargins(0, 0, 0, 0);
    row->addStretch();
    row->addWidget(presence);
    row->addWidget(camSettings);
    row->addWidget(micSettings);
    row->addWidget(wizards);
    row->addStretch();
    allow(camSettings, {PermissionVO::CONFERENCE_CAMERA_PUBLISH});
    allow(micSettings, {PermissionVO::CONFERENCE_MICROPHONE_PUBLISH});
    connect(camSettings, &QAbstractButton::clicked, this,
            [] { SettingsView::showSettingsInfo(SettingsView::Camera); });
    connect(micSettings, &QAbstractButton::clicked, this,
            [] { SettingsView::showSettingsInfo(SettingsView::Microphone); });
    connect(wizards, &QAbstractButton::clicked, this, &MicCamSettingsModule::showMicCamWizard);
    connect(presence, &QAbstractButton::clicked, this, [this] {
        PVAPI::conferenceSetUserParameter("presence", m_model.presence ? "false" : "true");
        showPresence(); // the click has switched the button over, but the server decides
    });
    connect(&m_model, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_model.presence.name())
            showPresence();
    });
    permissions::follow(conferenceControlPanel,
                        permissions::anyOf({PermissionVO::CONFERENCE_MICROPHONE_PUBLISH,
                                            PermissionVO::CONFERENCE_CAMERA_PUBLISH}),
                        [conferenceControlPanel](bool presenceRight) {
                            conferenceControlPanel->setVisible(presenceRight && PlayerType::isWeb());
                        });
    return conferenceControlPanel;
}

void ConferenceView::showPresence() {
    presence->setSelected(m_model.presence);
    presence->setTip(text("conference", m_model.presence ? "presenceOff" : "presenceOn"));
}

void ConferenceView::limitReached(const SystemEvent &) {
    AlertEX::show(
        {.message = text("conference", "messExceedLimit"), .title = text("conference", "alertAttention")});
}

} // namespace palvant::desktop
