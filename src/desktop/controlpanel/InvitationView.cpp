#include "desktop/controlpanel/InvitationView.h"

#include "core/validation/ValidateManager.h"
#include "desktop/HelpPanel.h"
#include "desktop/PopupManager.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/RoomDataVO.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QButtonGroup>
#include <QClipboard>
#include <QRadioButton>

namespace palvant::desktop {

using controlpanel::RoomDataVO;

static constexpr int usualWidth = 500;
static constexpr int lines = 3;

static constexpr TextsOf label{"controlpanel"};

static bool areAddresses(const QStringList &texts) {
    return std::ranges::all_of(texts, [](const QString &text) {
        return text.trimmed().isEmpty() || ValidateManager::isEmail(text.trimmed());
    });
}

// The addresses as the server takes them, with semicolons between them; nothing if one of them is wrong. They
// may be typed or pasted as mail programs write them: `Anna Berg <anna@x.org>, "Berg, Tom" <tom@x.org>`.
static std::optional<QString> addressList(const QString &typed) {
    if (areAddresses(typed.split(';')))
        return typed;
    static const QRegularExpression entry(R"((?:"[^"]*"|[^"<>;@])*+<([^<>]+)>|[^\s,;]+)");
    QStringList addresses;
    for (const QRegularExpressionMatch &match : entry.globalMatch(typed))
        addresses << match.captured(match.lastCapturedIndex()).trimmed();
    addresses.removeDuplicates(); // some programs write the address in place of the name, too
    return areAddresses(addresses) ? std::optional(addresses.join(';')) : std::nullopt;
}

void InvitationView::getInvitation() {
    static QPointer<InvitationView> opened;
    const auto isOpen = [] { return opened && opened->isOpen(); };
    if (isOpen())
        return;
    PVAPI::getRoomInfo([isOpen](const std::shared_ptr<RoomDataVO> &roomData) {
        PopupManager::getInstance().showView([isOpen, roomData]() -> PopUp * {
            return isOpen() ? opened : opened = new InvitationView(roomData);
        });
    });
}

InvitationView::InvitationView(const std::shared_ptr<RoomDataVO> &roomData)
    : m_roomData(roomData ? roomData : std::make_shared<RoomDataVO>()),
      emailsList(new TextAreaExtended(lines)), regGroup(new QButtonGroup(this)) {
    setFixedWidth(usualWidth);
    emailsList->setAutoResize(false);
    connect(&Resource::i(), &Resource::textsChanged, this, &InvitationView::build);
    connect(this, &PopUp::opened, emailsList, [this] { emailsList->setFocus(); });
    build();
}

// Runs again after a change of the language. What the participant has typed and chosen stays.
void InvitationView::build() {
    setWindowTitle(label("titleInvitation"));
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(makeLetter());
    column->addWidget(new Label("strong", label("titleGuestLink")));
    column->addWidget(new HelpPanel(label("helpGuestLink")));
    column->addWidget(makeLine("labelGuestLink", m_roomData->guestLink));
    if (!m_roomData->guestPassword->isEmpty())
        column->addWidget(makeLine("labelGuestPassword", m_roomData->guestPassword));
    column->addWidget(makeLine("labelMobileCode", m_roomData->mobileCode));
    setContent(content);
}

QWidget *InvitationView::makeLetter() {
    auto *letter = new QWidget;
    auto *column = new QVBoxLayout(letter);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(new FormItem(label("labelEmails"), emailsList));
    column->addWidget(new HelpPanel(label("helpEmails")));
    const QString chosen = regGroup->checkedButton() ? regGroup->checkedButton()->objectName() : "regAndSend";
    for (const QString kind : {"regAndSend", "sendLinks", "sendRegInvitations"}) {
        auto *choice = new QRadioButton(label(kind));
        choice->setObjectName(kind);
        regGroup->addButton(choice);
        choice->setChecked(kind == chosen);
        column->addWidget(choice);
    }
    auto *sendBtn = new Button("greenButton", label("btnSendInvitation"));
    column->addWidget(sendBtn, 0, Qt::AlignRight);
    connect(sendBtn, &QAbstractButton::clicked, this, &InvitationView::send);
    return letter;
}

QWidget *InvitationView::makeLine(const QString &key, const QString &value) {
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::gapSmall));
    auto *shown = new RoundedTextInput;
    shown->setReadOnly(true);
    shown->setText(value);
    shown->setCursorPosition(0);
    auto *copy = new ButtonWithIcon("copy", label("btnCopy") + ": " + label(key));
    row->addWidget(new FormItem(label(key), shown), 1);
    row->addWidget(copy, 0, Qt::AlignBottom);
    connect(copy, &QAbstractButton::clicked, shown, [shown] {
        QGuiApplication::clipboard()->setText(shown->text());
        shown->setFocus();
        shown->selectAll();
    });
    return line;
}

void InvitationView::send() {
    const QString typed = emailsList->toPlainText();
    if (!typed.contains(QRegularExpression(R"([^\s,;])")))
        return emailsList->setFocus(); // there is no address yet
    const std::optional<QString> emails = addressList(typed);
    if (!emails) {
        AlertEX::show({.message = label("invitationErrorText"), .title = label("invitationError")});
        return;
    }
    PVAPI::inviteUsers(regGroup->checkedButton()->objectName(), *emails);
    emailsList->clear();
    AlertEX::show({.message = label("invitationSentText"), .title = label("invitationSent"), .modal = false});
    closeView();
}

} // namespace palvant::desktop
