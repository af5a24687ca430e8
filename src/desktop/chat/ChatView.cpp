#include "desktop/chat/ChatView.h"

#include "core/PlayerType.h"
#include "desktop/chat/ChatArea.h"
#include "desktop/chat/ChatMenu.h"
#include "desktop/chat/MessageMenu.h"
#include "desktop/chat/SmileyButton.h"
#include "desktop/chat/WhomDropDownList.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/chat/views/WritingRights.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/ColorSwatcherPicker.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/TabBarExtended.h"

namespace palvant::desktop {

using chat::ChatPointer;
using chat::ChatTypes;
using chat::PrivateChat;
using chat::WhomVO;
using permissions::allow;
using permissions::PermissionVO;

static constexpr int greatestLines = 5;

ChatView::ChatView()
    : m_model(*chat::ChatModule::getInstance().model()), chatSelectorTabBar(new TabBarExtended({})),
      chatsContainer(new QStackedWidget), chatSettingsButton(new ButtonWithIcon("settings")),
      whomDropDown(new WhomDropDownList), fontColorPicker(new ColorSwatcherPicker),
      backgroundColorPicker(new ColorSwatcherPicker), userMessageInput(new TextAreaExtended(greatestLines)),
      smileyButton(new SmileyButton(userMessageInput)), send(new ButtonWithIcon("send")),
      m_draft(&m_model, userMessageInput) {
    auto *top = new QHBoxLayout;
    top->setSpacing(0);
    top->addWidget(chatSelectorTabBar, 1);
    top->addWidget(chatSettingsButton);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addLayout(top);
    column->addWidget(chatsContainer, 1);
    column->addWidget(createControls());

    openByButton(chatSettingsButton, new ChatMenu(this), Qt::AlignRight);
    connect(chatSelectorTabBar, &TabBarExtended::changed, this, &ChatView::choose);
    connect(chatSelectorTabBar, &TabBarExtended::closeClicked, this, &ChatView::closeTab);
    connect(whomDropDown, &WhomDropDownList::whomDropDownChange, this, &ChatView::chooseWhom);
    connect(&m_model.chats, &ObservableListBase::listChanged, this, &ChatView::followChats);
    connect(&m_model.chats, &ObservableListBase::recordChanged, this, &ChatView::setTexts);
    connect(chat::ChatModule::getInstance().controller(), &chat::ChatController::privateChatOpened, this,
            &ChatView::choosePrivateChat);
    connect(chat::ChatModule::getInstance().controller(), &chat::ChatController::privateChatRefused, this,
            &ChatView::privateChatRefused);
    connect(&Resource::i(), &Resource::textsChanged, this, &ChatView::setTexts);

    chat::followWritingRights(this, [this] { checkRights(); });
    followChats();
    const auto before = std::ranges::find_if(
        m_areas, [this](const ChatArea *area) { return area->chat()->reader() == m_draft.readerBefore(); });
    if (before != m_areas.end())
        selectPage(int(before - m_areas.begin()), Change::Other);
    setTexts();
}

QWidget *ChatView::createControls() {
    const auto bind = [this](ColorSwatcherPicker *picker, Field<QRgb> &color) {
        const auto show = [picker, &color] { picker->setSelectedColor(color | 0xFF000000); };
        connect(picker, &ColorSwatcherPicker::picked, this, [&color](QRgb picked) { color = picked; });
        connect(&m_model, &Record::fieldChanged, picker, show);
        show();
        allow(picker, {PermissionVO::CHAT_COLORING});
    };
    bind(fontColorPicker, m_model.fontColor);
    bind(backgroundColorPicker, m_model.backgroundColor);
    allow(smileyButton, {PermissionVO::CHAT_INSERT_SMILES});
    userMessageInput->installEventFilter(this);
    connect(send, &QAbstractButton::clicked, this, &ChatView::chatSay);

    auto *whomWrapper = new QHBoxLayout;
    whomWrapper->setSpacing(dp(theme::gapSmall));
    whomWrapper->addWidget(whomDropDown, 1);
    whomWrapper->addWidget(fontColorPicker);
    whomWrapper->addWidget(backgroundColorPicker);
    auto *line = new QHBoxLayout;
    line->setSpacing(dp(theme::gapSmall));
    line->addWidget(userMessageInput, 1);
    line->addWidget(smileyButton, 0, Qt::AlignBottom);
    line->addWidget(send, 0, Qt::AlignBottom);
    auto *controls = new QWidget;
    if (PlayerType::isReplay())
        controls->hide();
    auto *column = new QVBoxLayout(controls);
    const int margin = dp(theme::gap);
    column->setContentsMargins(margin, dp(theme::gapSmall), margin, margin);
    column->setSpacing(dp(theme::gapSmall));
    column->addLayout(whomWrapper);
    column->addLayout(line);
    return controls;
}

void ChatView::setTexts() {
    chatSelectorTabBar->setAccessibleName(text("chat", "labelChats"));
    chatSettingsButton->setTip(text("chat", "labelSettings"));
    fontColorPicker->setAccessibleName(text("chat", "labelFontColor"));
    fontColorPicker->setToolTip(text("chat", "labelFontColor"));
    backgroundColorPicker->setAccessibleName(text("chat", "labelBackgroundColor"));
    backgroundColorPicker->setToolTip(text("chat", "labelBackgroundColor"));
    send->setTip(text("chat", "labelSend"));
    for (int i = 0; i < m_areas.size(); ++i)
        chatSelectorTabBar->tab(i)->setLabel(m_areas[i]->chat()->label());
    showReader();
}

// --- The tabs

ChatArea *ChatView::currentChatArea() const {
    return static_cast<ChatArea *>(chatsContainer->currentWidget());
}

ChatPointer ChatView::currentChat() const {
    return currentChatArea() ? currentChatArea()->chat() : nullptr;
}

int ChatView::indexOf(const QString &chatId) const {
    const auto found =
        std::ranges::find_if(m_areas, [&](const ChatArea *area) { return area->chat()->id == chatId; });
    return found == m_areas.end() ? -1 : int(found - m_areas.begin());
}

// If the server sends a chat again, its tab moves to the end, like the tab of a new chat. It stays selected
// if it was, and keeps its mark for new messages.
void ChatView::followChats() {
    const ChatPointer before = currentChat();
    QList<ChatArea *> gone;
    for (qsizetype i = m_areas.size() - 1; i >= 0; --i) {
        if (!m_model.getChatById(m_areas[i]->chat()->id)) {
            gone << m_areas.takeAt(i);
            chatSelectorTabBar->removeTab(int(i));
        }
    }
    for (const ChatPointer &chat : m_model.chats) {
        const int index = indexOf(chat->id);
        if (index < 0) {
            const auto *one = dynamic_cast<const PrivateChat *>(chat.get());
            addPage(chat, before && one && one->ownerId.isEmpty());
        } else if (m_areas[index]->chat() != chat) {
            const int last = int(m_areas.size()) - 1;
            m_areas[index]->setChat(chat);
            m_areas.move(index, last);
            chatSelectorTabBar->moveTab(index, last);
            chatSelectorTabBar->tab(last)->setLabel(chat->label());
            chatSelectorTabBar->tab(last)->setCanClose(chat->closable());
        }
    }
    selectPage(before ? std::max(0, indexOf(before->id)) : 0, Change::Other);
    for (ChatArea *area : gone) {
        chatsContainer->removeWidget(area);
        area->deleteLater();
    }
}

void ChatView::addPage(const ChatPointer &chat, bool isNews) {
    auto *area = new ChatArea(chat);
    m_areas << area;
    chatsContainer->addWidget(area);
    TabExtended *tab = chatSelectorTabBar->addTab(chat->label());
    tab->setCanClose(chat->closable());
    if (chat->type == ChatTypes::PRIVATE)
        tab->setPicture("lock");
    connect(tab, &QAbstractButton::clicked, this, [this, tab] {
        if (m_whom) // the tab is selected already, so its click changes only the reader
            choose(chatSelectorTabBar->indexOf(tab));
    });
    connect(area, &ChatArea::hasNewMessageChanged, tab, &TabExtended::setNewMessage);
    connect(area, &ChatArea::menuWanted, this,
            [this](const chat::MessagePointer &message, const QPoint &point) {
                (new MessageMenu(message, this))->popup(point);
            });
    if (isNews && !area->hasNewMessage())
        area->announce();
    tab->setNewMessage(area->hasNewMessage());
}

void ChatView::selectPage(int index, Change change) {
    chatSelectorTabBar->setSelectedIndex(index);
    if (index < m_areas.size()) {
        chatsContainer->setCurrentWidget(m_areas[index]);
        const ChatPointer chat = currentChat();
        chat->makeActive = false;
        m_model.currentChat = chat->id;
    }
    readerChanged(change);
}

// If the participant moves along the tabs with the arrow keys, the focus stays there.
void ChatView::choose(int index) {
    m_whom = nullptr;
    selectPage(index, Change::Own);
    if (!chatSelectorTabBar->isAncestorOf(QApplication::focusWidget()))
        userMessageInput->setFocus();
    emit chatChosen();
}

void ChatView::choosePrivateChat(const ChatPointer &chat) {
    const int index = indexOf(chat->id);
    if (index >= 0)
        choose(index);
}

// The text that was typed for this participant is put aside, so that it isn't sent to everybody by mistake.
void ChatView::privateChatRefused(const QString &userId) {
    if (!m_whom || m_whom->userId != userId)
        return;
    m_whom = nullptr;
    readerChanged(Change::Other);
}

void ChatView::closeTab(int index) {
    PVAPI::deleteChats({m_areas[index]->chat()});
}

// --- The reader

void ChatView::chooseWhom(const WhomVO &whom) {
    const ChatPointer shown = currentChat();
    if (!whom.userId->isEmpty()) {
        const auto *one = dynamic_cast<const PrivateChat *>(shown.get());
        if (one && one->getInterlocutorId() == whom.userId)
            return choose(indexOf(shown->id));
        m_whom = std::make_shared<WhomVO>(whom.label, whom.userId);
        readerChanged(Change::Own);
        PVAPI::openPrivateChat(whom.userId);
    } else if (!whom.chatId->isEmpty()) {
        choose(indexOf(shown->id));
    } else {
        const auto forAll = std::ranges::find_if(
            m_areas, [](const ChatArea *area) { return area->chat()->type == ChatTypes::PUBLIC; });
        if (forAll != m_areas.end())
            choose(int(forAll - m_areas.begin()));
    }
}

void ChatView::readerChanged(Change change) {
    const ChatPointer chat = currentChat();
    m_draft.setReader(m_whom ? PrivateChat::readerOf(m_whom->userId)
                      : chat ? chat->reader()
                             : QString(),
                      change);
    showReader();
}

void ChatView::showReader() {
    const ChatPointer chat = currentChat();
    const auto *one = dynamic_cast<const PrivateChat *>(chat.get());
    const bool isForAll = !chat || chat->type == ChatTypes::PUBLIC;
    const std::shared_ptr<WhomVO> reader =
        m_whom     ? m_whom
        : isForAll ? std::make_shared<WhomVO>(text("chat", "labelToAll"))
        : one      ? std::make_shared<WhomVO>(one->label(), one->getInterlocutorId())
                   : std::make_shared<WhomVO>(chat->label(), QString(), chat->id);
    whomDropDown->select(reader);
    userMessageInput->setPrompt(reader->label + ':');
    checkRights();
}

bool ChatView::mayWrite() const {
    const ChatPointer chat = m_whom ? nullptr : currentChat();
    return (chat || m_whom) && chat::mayWriteIn(chat.get());
}

void ChatView::checkRights() {
    const bool mayWrite = this->mayWrite();
    for (QWidget *control : std::initializer_list<QWidget *>{userMessageInput, smileyButton, send})
        control->setEnabled(mayWrite);
}

// --- Writing

bool ChatView::eventFilter(QObject *object, QEvent *event) {
    const auto *key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event) : nullptr;
    if (!key || (key->key() != Qt::Key_Return && key->key() != Qt::Key_Enter))
        return QWidget::eventFilter(object, event);
    if (key->isAutoRepeat())
        return true;
    if (key->modifiers() & Qt::ControlModifier) {
        userMessageInput->moveCursor(QTextCursor::End);
        userMessageInput->insertPlainText("\n");
    } else {
        QTextCursor caret = userMessageInput->textCursor();
        caret.setPosition(caret.position());
        if (userMessageInput->document()->characterAt(caret.position() - 1) == QChar::ParagraphSeparator)
            caret.deletePreviousChar();
        chatSay();
    }
    return true;
}

void ChatView::chatSay() {
    if (!mayWrite())
        return;
    userMessageInput->completeWord();
    const QString typed = userMessageInput->toPlainText();
    if (!typed.trimmed().isEmpty()) {
        if (m_whom) {
            PVAPI::addPrivateMessage(m_whom->userId, typed);
        } else {
            PVAPI::sendMessage(currentChat()->id, typed);
            currentChatArea()->scrollToBottom(); // where it will show
        }
        userMessageInput->clear();
    }
    userMessageInput->setFocus();
}

} // namespace palvant::desktop
