#include "desktop/controlpanel/ControlPanelView.h"

#include "core/Const.h"
#include "core/connection/ConnectionEvent.h"
#include "desktop/conference/ConferenceButtonsView.h"
#include "desktop/controlpanel/BarButton.h"
#include "desktop/controlpanel/ConnetionUtilsComponent.h"
#include "desktop/controlpanel/EmotionDropDownList.h"
#include "desktop/controlpanel/HelpDrodDownButton.h"
#include "desktop/controlpanel/HorizontalMainMenu.h"
#include "desktop/controlpanel/InvitationView.h"
#include "desktop/controlpanel/LanguageDropDownList.h"
#include "desktop/polls/PollsList.h"
#include "desktop/resources/ResourceBlockView.h"
#include "desktop/share/DesktopButtonsView.h"
#include "desktop/wizards/WizardsView.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogUtil.h"
#include "lib/popups/AlertEX.h"
#include "lib/store/Cookies.h"
#include "modules/chat/ChatFacade.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/AccessRules.h"
#include "modules/record/RecordFacade.h"
#include "modules/record/RecordModule.h"
#include "modules/share/ShareFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/ForeignPicture.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "shell/Room.h"

namespace palvant::desktop {

using permissions::PermissionVO;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.desktop.controlpanel.ControlPanelView");
static constexpr int barHeight = 66;
static constexpr QSize logoCanvas{220, 52};
static const QString LEFT = "leftConference";

static constexpr TextsOf label{"controlpanel"};

ControlPanelView::ControlPanelView() : Panel("bar") {
    setFixedHeight(dp(barHeight));
    auto *left = new QHBoxLayout, *conferenceGroup = new QHBoxLayout, *right = new QHBoxLayout;
    left->addWidget(makeLogo());
    left->addWidget(new HorizontalMainMenu, 0, Qt::AlignVCenter);
    left->addStretch();
    addOwnButtons(conferenceGroup);
    right->addStretch();
    addRoomButtons(right);
    // The middle group stands in the middle of the bar, unless the left one needs more room.
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), 0);
    row->setSpacing(dp(theme::gap));
    row->addLayout(left, 1);
    row->addLayout(conferenceGroup);
    row->addLayout(right, 1);

    connect(&m_patience, &Timer::ticked, this, [this] {
        m_patience.stop();
        PVAPI::controlPanelSetFinishMessage(LEFT);
    });
    StaticDispatcher::instance().subscribe(ConnectionEvent::CLOSED, this,
                                           &ControlPanelView::connectionClosed);
}

// Shows the logo of the room, or the program's own one if the room has none.
QWidget *ControlPanelView::makeLogo() {
    auto *logo = new ImageEX;
    const QSize canvas(dp(logoCanvas.width()), dp(logoCanvas.height()));
    const auto show = [logo, canvas](const QPixmap &picture) {
        if (picture.isNull()) {
            logo->setStyleName({});
            logo->setStyleName("logo");
        } else {
            logo->setSource(picture);
        }
        const QSize own = logo->sizeHint();
        const bool fits = own.width() <= canvas.width() && own.height() <= canvas.height();
        logo->setFixedSize(fits ? own : own.scaled(canvas, Qt::KeepAspectRatio));
    };
    show({});
    const auto &model = *controlpanel::ControlPanelModule::getInstance().model();
    const auto load = [&model, logo, show] {
        const QString address = model.logo;
        if (address.isEmpty())
            return show({});
        loadForeignPicture(address, logo, [&model, address, show](const QPixmap &picture) {
            if (model.logo == address)
                show(picture);
        });
    };
    connect(&model, &Record::fieldChanged, logo, [load](const QString &field) {
        if (field == "logo")
            load();
    });
    load();
    return logo;
}

void ControlPanelView::addOwnButtons(QBoxLayout *row) {
    row->setSpacing(0);
    row->addWidget(new ConferenceButtonsView);
    row->addWidget(new DesktopButtonsView);
    auto *handUp = barButton("hand", "btnHand");
    auto *emotion = new EmotionDropDownList;
    row->addWidget(handUp);
    row->addWidget(emotion);

    const auto isUp = [] {
        const auto own = ModelsFacade::getOwnUserModel();
        return own && own->hand;
    };
    const auto showOwnUser = [handUp, emotion, isUp] {
        const auto own = ModelsFacade::getOwnUserModel();
        handUp->setSelected(isUp());
        emotion->setEmotion(own ? own->emotions() : QString());
    };
    const auto &users = ModelsFacade::getUsersList();
    connect(&users, &ObservableListBase::recordChanged, this, showOwnUser);
    connect(&users, &ObservableListBase::listChanged, this, showOwnUser);
    showOwnUser();
    connect(handUp, &QAbstractButton::clicked, this, [handUp, isUp] {
        handUp->setSelected(isUp());
        PVAPI::usersListSetUserParameter("hand", isUp() ? "false" : "true");
    });
}

void ControlPanelView::addRoomButtons(QBoxLayout *row) {
    row->setSpacing(0);
    QWidget *recordButton = makeRecordButton();
    auto *poll = barButton<ButtonWithIcon>("poll", "btnPolls");
    auto *addMembers = barButton<ButtonWithIcon>("invite", "btnInvite");
    auto *wizards = barButton("wizard", "btnWizards");
    auto *showFilesButton = barButton("file", "btnFiles");
    auto *exitButton = barButton<ButtonWithIcon>("exit", "btnLeave");
    for (QWidget *button : std::initializer_list<QWidget *>{recordButton, poll, addMembers, wizards}) {
        permissions::allow(button, {PermissionVO::ROOM_ADMINISTRATION});
        row->addWidget(button);
    }
    for (QWidget *button :
         std::initializer_list<QWidget *>{showFilesButton, new LanguageDropDownList, new HelpDrodDownButton,
                                          new ConnetionUtilsComponent, exitButton})
        row->addWidget(button);

    connect(poll, &QAbstractButton::clicked, this, &PollsList::openList);
    connect(addMembers, &QAbstractButton::clicked, this, &InvitationView::getInvitation);
    connect(exitButton, &QAbstractButton::clicked, this, &ControlPanelView::askToLeave);
    const auto &model = *controlpanel::ControlPanelModule::getInstance().model();
    const auto showWizards = [&model, wizards] { wizards->setSelected(model.isWizardsShow); };
    connect(&model, &Record::fieldChanged, wizards, showWizards);
    connect(wizards, &QAbstractButton::clicked, this, [showWizards] {
        showWizards(); // the click has toggled the button
        WizardsView::showWizards();
    });
    const auto showFiles = [showFilesButton] { showFilesButton->setSelected(ResourceBlockView::isOpened()); };
    connect(&Cookies::i(), &BaseProxyObject::propertyChanged, showFilesButton, showFiles);
    showFiles();
    connect(showFilesButton, &QAbstractButton::clicked, this,
            [](bool isSelected) { ResourceBlockView::setOpened(isSelected); });
}

QWidget *ControlPanelView::makeRecordButton() {
    const auto &model = *record::RecordModule::getInstance().model();
    auto *recordButton = barButton("record", "btnRecord");
    recordButton->setStyleName("recordButton");
    const auto show = [&model, recordButton] { recordButton->setSelected(model.record); };
    connect(&model, &Record::fieldChanged, recordButton, show);
    show();
    connect(recordButton, &QAbstractButton::clicked, this, [show](bool isSelected) {
        log.debug("Recordbutton click. Button is selected={0}", isSelected);
        show();
        if (isSelected) {
            log.debug("User wants to start record. Calling server now.");
            return PVAPI::recordStartStopRecord(true);
        }
        log.debug("We are about to turn record off Showing alert to user.");
        AlertEX::show({.message = label("stopRecordAlertLabel"),
                       .buttons = AlertEX::OK | AlertEX::CANCEL,
                       .okLabel = label("stopRecordAlertOkLabel"),
                       .cancelLabel = label("stopRecordAlertCancelLabel"),
                       .okHandler = [] {
                           log.debug("User wants to turn record off. Calling server now.");
                           PVAPI::recordStartStopRecord(false);
                       }});
    });
    return recordButton;
}

// --- Leaving the room

void ControlPanelView::askToLeave() {
    shell::askToLeave([view = QPointer(this)] {
        if (view)
            view->leaveConference();
    });
}

void ControlPanelView::leaveConference() {
    PVAPI::stopBothStreams();
    PVAPI::shareDesktopEnd();
    controlpanel::ControlPanelModule::getInstance().model()->disconnectMessage = LEFT;
    PVAPI::chatForgetDrafts();
    PVAPI::controlPanelLeaveConference();
    m_patience.start();
}

void ControlPanelView::connectionClosed(const ConnectionEvent &) {
    m_patience.stop();
}

} // namespace palvant::desktop
