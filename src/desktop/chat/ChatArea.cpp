#include "desktop/chat/ChatArea.h"

#include "core/session/SoundManager.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/record/RecordFacade.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/RowControls.h"

#include <QCheckBox>

namespace palvant::desktop {

using chat::ChatSettings;
using chat::MessagePointer;
using permissions::allow;
using permissions::anyOf;
using permissions::PermissionVO;

ChatArea::ChatArea(const chat::ChatPointer &chat)
    : MessageList(nullptr, &ModelsFacade::getChatSettings()),
      m_messages(nullptr, &ModelsFacade::getChatSettings()), m_shownCheckbox(new QCheckBox),
      m_settingsButton(new ButtonWithIcon("settings", {}, nullptr, "smallButton")) {
    allow(m_shownCheckbox, {PermissionVO::CHAT_MODERATION});
    allow(m_settingsButton, anyOf({PermissionVO::CHAT_MODERATION, PermissionVO::CHAT_OPEN_PRIVATE_CHAT,
                                   PermissionVO::USER_INFO}));
    connect(m_shownCheckbox, &QAbstractButton::clicked, this, &ChatArea::toggleHidden);
    connect(m_settingsButton, &QAbstractButton::clicked, this, [this] {
        openMenu(m_menuWrapper->row(), m_settingsButton->mapToGlobal(m_settingsButton->rect().bottomLeft()));
    });
    connect(verticalScrollBar(), &QAbstractSlider::valueChanged, this, &ChatArea::markSeen);
    connect(&m_messages.list, &ObservableListBase::listChanged, this, &ChatArea::announceMessages);
    connect(&Resource::i(), &Resource::textsChanged, this, &ChatArea::setTexts);
    setTexts();
    setModel(&m_messages.list);
    m_menuWrapper = new RowControls(this, [this](const QModelIndex &row) { return sidePlace(row); });
    m_menuWrapper->add(m_shownCheckbox);
    m_menuWrapper->add(m_settingsButton);
    connect(m_menuWrapper, &RowControls::shown, this,
            [this](const QModelIndex &row) { m_shownCheckbox->setChecked(!messageAt(row)->hidden); });
    followEnd();
    setChat(chat);
}

void ChatArea::setTexts() {
    m_shownCheckbox->setAccessibleName(text("chat", "labelShown"));
    m_shownCheckbox->setToolTip(text("chat", "labelShown"));
    m_settingsButton->setTip(text("chat", "labelMessageMenu"));
    if (m_chat)
        setAccessibleName(m_chat->label());
}

void ChatArea::setChat(const chat::ChatPointer &chat) {
    m_chat = chat;
    m_messages.setSource(&chat->messages);
    setAccessibleName(chat->label());
}

// --- New messages

// Announces each new message once. Hidden messages are announced when a moderator shows them. Nothing is
// announced while the participant moves to another place in a recording.
void ChatArea::announceMessages() {
    if (PVAPI::recordGetSeeking())
        return;
    bool isNew = false;
    for (const MessagePointer &message : m_messages.list) {
        if (message->novel && message->userId != ModelsFacade::getOwnUserId()) {
            message->novel = false;
            isNew = true;
        }
    }
    if (isNew)
        announce();
}

void ChatArea::announce() {
    const ChatSettings &settings = ModelsFacade::getChatSettings();
    if (settings.hasSound())
        SoundManager::instance().playChatSaySound();
    // If the list is at its end, it will scroll to the message at once, so no mark is needed. But it doesn't
    // scroll while a finger or a mouse button is down on it.
    if (settings.hasMarks() && !(isVisible() && isAtEnd() && !isTouched()))
        setHasNewMessage(true);
}

void ChatArea::setHasNewMessage(bool hasNewMessage) {
    if (std::exchange(m_hasNewMessage, hasNewMessage) != hasNewMessage)
        emit hasNewMessageChanged(hasNewMessage);
}

void ChatArea::markSeen() {
    if (isVisible() && isAtEnd())
        setHasNewMessage(false);
}

void ChatArea::doItemsLayout() {
    MessageList::doItemsLayout();
    markSeen();
}

void ChatArea::showEvent(QShowEvent *event) {
    MessageList::showEvent(event);
    markSeen();
}

// --- The controls of a row

MessagePointer ChatArea::messageAt(const QModelIndex &row) const {
    return row.isValid() ? m_messages.list.at(row.row()) : nullptr;
}

// The box shows the message, and changes when the server has changed it. Whether the click has changed the
// box already depends on what was painted meanwhile.
void ChatArea::toggleHidden() {
    const MessagePointer message = messageAt(m_menuWrapper->row());
    if (!message)
        return;
    const MessagePointer changed = message->clone();
    changed->hidden = !message->hidden;
    m_shownCheckbox->setChecked(!message->hidden);
    PVAPI::updateMessage(*changed);
}

void ChatArea::openMenu(const QModelIndex &row, const QPoint &globalPoint) {
    if (const MessagePointer message = messageAt(row))
        emit menuWanted(message, globalPoint);
}

void ChatArea::contextMenuEvent(QContextMenuEvent *event) {
    const bool isByKey = event->reason() == QContextMenuEvent::Keyboard;
    const QModelIndex row = isByKey ? currentIndex() : indexAt(event->pos());
    openMenu(row, isByKey ? viewport()->mapToGlobal(sidePlace(row).bottomLeft()) : event->globalPos());
}

} // namespace palvant::desktop
