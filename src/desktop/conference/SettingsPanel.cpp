#include "desktop/conference/SettingsPanel.h"

#include "desktop/PopupManager.h"
#include "desktop/conference/AddUserStream.h"
#include "desktop/conference/TranslationMenu.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/HeardControls.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/ValueSlider.h"

namespace palvant::desktop {

using conference::ConferenceSettings;
using permissions::PermissionVO;
using userslist::UserVO;

static constexpr int narrowButton = 44;

SettingsPanel::SettingsPanel(QWidget *parent)
    : QWidget(parent), m_audioBroadcastButton(new ToggleButtonWithIcon("mic")),
      m_videoBroadcastButton(new ToggleButtonWithIcon("cam")), m_volumeButton(new ButtonWithIcon("volume")),
      m_volumeSlider(new ValueSlider(Qt::Horizontal, dp(4 * theme::touch))), m_volumeMenu(createVolumeMenu()),
      m_actionsGroup(new QWidget), m_actions(new ButtonWithIcon("actions")),
      m_pinButton(new ToggleButtonWithIcon("pin")),
      m_moveUpButton(new ToggleButtonWithIcon("full_screen_icon")),
      m_closeOTButton(new ButtonWithIcon("close")), m_row(new QHBoxLayout(this)) {
    m_audioBroadcastButton->setPictures("mic_off", "mic");
    m_videoBroadcastButton->setPictures("cam_off", "cam");
    m_moveUpButton->setPictures("full_screen_icon", "defull_screen_icon");
    auto *group = new QHBoxLayout(m_actionsGroup);
    group->setContentsMargins(0, 0, 0, 0);
    group->addWidget(m_actions);
    m_row->setContentsMargins(0, 0, 0, 0);
    m_row->setSpacing(0);
    for (QWidget *button : std::initializer_list<QWidget *>{m_audioBroadcastButton, m_videoBroadcastButton,
                                                            m_volumeButton, m_actionsGroup})
        m_row->addWidget(button);
    m_row->addStretch();
    for (QWidget *button : std::initializer_list<QWidget *>{m_pinButton, m_moveUpButton, m_closeOTButton})
        m_row->addWidget(button);

    connect(m_audioBroadcastButton, &QAbstractButton::clicked, this,
            [this](bool on) { m_window->receiveAudio = on; });
    connect(m_videoBroadcastButton, &QAbstractButton::clicked, this,
            [this](bool on) { m_window->receiveVideo = on; });
    connect(m_volumeSlider, &ValueSlider::changed, this, [this](int volume) { m_window->volume = volume; });
    connect(m_pinButton, &QAbstractButton::clicked, this, [this](bool on) {
        m_window->pining = on;
        emit changed();
    });
    connect(m_moveUpButton, &QAbstractButton::clicked, this, [this] {
        PVAPI::conferenceMoveUpOT(m_window->streamId);
        showButtons(); // the click has switched the button over, but the server decides
    });
    connect(m_closeOTButton, &QAbstractButton::clicked, this,
            [this] { PVAPI::closeTranslationWindow(*m_window); });
    connect(m_actions, &QAbstractButton::clicked, this, &SettingsPanel::openRendererMenu);

    for (QWidget *button : {static_cast<QWidget *>(m_moveUpButton), static_cast<QWidget *>(m_closeOTButton)})
        permissions::allow(button, {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION});
    permissions::allow(
        m_actions, permissions::anyOf(
                       {PermissionVO::ROOM_ADMINISTRATION, PermissionVO::USER_INFO,
                        PermissionVO::CHAT_OPEN_PRIVATE_CHAT, PermissionVO::CONFERENCE_USER_SETTINGS_ADMIN,
                        PermissionVO::USERS_BLOCKING, PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION}));
    permissions::follow(this, {PermissionVO::CONFERENCE_PUBLISH_ADMINISTRATION}, [this](bool isAllowed) {
        m_conferencePublish = isAllowed;
        showButtons();
    });
    connect(&ModelsFacade::getConferenceSettings(), &Record::fieldChanged, this, &SettingsPanel::showButtons);
    connect(&ModelsFacade::getUsersList(), &ObservableListBase::listChanged, this,
            &SettingsPanel::followUser);
    connect(&Resource::i(), &Resource::textsChanged, this, &SettingsPanel::setTexts);
    setTexts();
    for (auto *button : findChildren<ButtonWithIcon *>())
        button->setMinimumWidth(dp(narrowButton));
}

QMenu *SettingsPanel::createVolumeMenu() {
    auto *menu = new QMenu(this);
    addControl(menu, m_volumeSlider);
    openByButton(m_volumeButton, menu);
    connect(menu, &QMenu::aboutToHide, this, &SettingsPanel::changed, Qt::QueuedConnection);
    return menu;
}

void SettingsPanel::setWindow(const std::shared_ptr<conference::TranslationVO> &window) {
    if (m_window == window)
        return;
    if (m_window)
        m_window->disconnect(this);
    m_window = window;
    connect(window.get(), &Record::fieldChanged, this, &SettingsPanel::followUser);
    followUser();
}

void SettingsPanel::followUser() {
    const auto user = m_window->userId->isEmpty() ? nullptr : ModelsFacade::getUserById(m_window->userId);
    if (user != m_user) {
        if (m_user)
            m_user->disconnect(this);
        m_user = user;
        if (user)
            connect(user.get(), &Record::fieldChanged, this, &SettingsPanel::showButtons);
        if (m_rendererMenu) // it would seem to belong to whoever broadcasts here now
            closeMenus();
    }
    showButtons();
}

void SettingsPanel::setTexts() {
    m_volumeButton->setTip(text("conference", "labelVolume"));
    m_volumeSlider->setName(text("conference", "labelVolume"));
    m_actions->setTip(text("conference", "labelActions"));
    m_closeOTButton->setTip(text("conference", "labelCloseSlot"));
    showButtons();
}

// --- What the buttons show

void SettingsPanel::showButtons() {
    if (!m_window)
        return;
    const auto show = [](ToggleButtonWithIcon *button, bool on, const char *onTip, const char *offTip) {
        button->setProperty(screenreader::namesNextStep, true);
        button->setSelected(on);
        button->setTip(text("conference", on ? onTip : offTip));
    };
    const auto showReceived = [&](ToggleButtonWithIcon *button, const QString &status, bool isReceived,
                                  const char *onTip, const char *offTip) {
        const bool isOnAir = status == UserVO::ON;
        show(button, isReceived && isOnAir, onTip, offTip);
        button->setEnabled(isOnAir);
        if (!isOnAir)
            button->setToolTip({});
    };
    showReceived(m_audioBroadcastButton, m_user ? m_user->audioStatus() : QString(), m_window->receiveAudio,
                 "labelDisableSound", "labelEnableSound");
    showReceived(m_videoBroadcastButton, m_user ? m_user->videoStatus() : QString(), m_window->receiveVideo,
                 "tipDisableVideo", "tipEnableVideo");
    show(m_pinButton, m_window->pining, "tipUnpin", "tipPin");
    show(m_moveUpButton, m_window->movedUp, "tipMoveDown", "tipMoveUp");
    m_volumeSlider->setValue(int(m_window->volume));

    // Participants don't hear themselves, so they need no buttons for sound and picture.
    const bool isPlayed = m_user && m_user->id() != ModelsFacade::getOwnUserId();
    for (QWidget *button :
         std::initializer_list<QWidget *>{m_audioBroadcastButton, m_videoBroadcastButton, m_volumeButton})
        button->setVisible(isPlayed);
    m_actionsGroup->setVisible(m_user || mayChoose());
    placeIn(parentWidget()->size());
}

// In a small place, the buttons become narrower. If there is still too little room, the pin button is hidden.
void SettingsPanel::placeIn(const QSize &room) {
    m_row->activate();
    const int pin = m_pinButton->minimumWidth();
    const int others = m_row->minimumSize().width() - (m_pinButton->isHidden() ? 0 : pin);
    m_pinButton->setVisible(m_pinButton->isSelected() || others + pin <= room.width());
    setGeometry(0, 0, room.width(), m_row->sizeHint().height());
}

void SettingsPanel::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::shade);
}

// --- The menus

bool SettingsPanel::isOpen() const {
    return m_volumeMenu->isVisible() || m_rendererMenu;
}

void SettingsPanel::openRendererMenu() {
    m_rendererMenu = new TranslationMenu(*m_window, this);
    connect(m_rendererMenu, &QObject::destroyed, this, &SettingsPanel::changed, Qt::QueuedConnection);
    openMenu(m_rendererMenu, m_actions);
}

bool SettingsPanel::mayChoose() const {
    return m_conferencePublish &&
           ModelsFacade::getConferenceSettings().moderation() == ConferenceSettings::PREMODERATION;
}

void SettingsPanel::showUsers() {
    if (mayChoose())
        AddUserStream::showFor(*m_window);
}

} // namespace palvant::desktop
