#include "mobile/chat/ChatView.h"

#include "lib/texts/Resource.h"
#include "mobile/PopUpSizeManager.h"
#include "mobile/chat/WhomUsersPopUp.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/ChatModule.h"
#include "modules/chat/views/MessageList.h"
#include "modules/chat/views/ShownMessages.h"
#include "modules/chat/views/WritingRights.h"
#include "platform/device/Device.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/TextAreaExtended.h"
#include "platform/widgets/Theme.h"

namespace palvant::mobile {

using chat::MessageList;
using chat::PrivateChat;
using chat::ShownMessages;
using chat::WhomVO;

static constexpr int greatestLines = 3;
static constexpr int leastWidthWithAll = 1000;

static std::shared_ptr<chat::Chat> findChat(const QString &id) {
    return PVAPI::chatGetAllChats().find([&](const chat::Chat &chat) { return chat.id == id; });
}

ChatView::ChatView(QWidget *parent)
    : QWidget(parent), titleLabel(new Label("strong")), m_kindLabel(new Label("caption")),
      dataGroup(new MessageList), whomBtn(new Button("greyButton")),
      messageTextArea(new TextAreaExtended(greatestLines)), chatButton(new Button("greenButton")),
      m_messages(new ShownMessages(this)), m_draft(chat::ChatModule::getInstance().model(), messageTextArea) {
    dataGroup->setModel(&m_messages->list);
    dataGroup->setMinimumHeight(1); // the field keeps its height if there is little room
    m_kindLabel->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Preferred);
    chatButton->setPicture("send");
    for (Button *button : {whomBtn, chatButton})
        button->setFocusPolicy(Qt::TabFocus); // a tap leaves the focus, and so the keyboard, with the text
    connect(chatButton, &QAbstractButton::clicked, this, &ChatView::send);
    messageTextArea->installEventFilter(this);
    connect(whomBtn, &QAbstractButton::clicked, this, &ChatView::chooseWhom);

    auto *title = new QHBoxLayout;
    title->setContentsMargins(dp(theme::margin), dp(theme::gapSmall), dp(theme::margin), 0);
    title->setSpacing(dp(theme::gap));
    title->addWidget(titleLabel);
    title->addWidget(m_kindLabel);
    title->addStretch();
    auto *line = new QHBoxLayout;
    line->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), dp(theme::gap));
    line->setSpacing(dp(theme::gapSmall));
    line->addWidget(whomBtn, 0, Qt::AlignBottom);
    line->addWidget(messageTextArea, 1);
    line->addWidget(chatButton, 0, Qt::AlignBottom);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addLayout(title);
    column->addWidget(dataGroup, 1);
    column->addLayout(line);

    showReader();
    whenCreated(this, [this] { start(); });
}

void ChatView::start() {
    const auto &chats = PVAPI::chatGetAllChats();
    connect(&chats, &QAbstractItemModel::rowsInserted, this,
            [this](const QModelIndex &, int first, int last) { chatsInserted(first, last); });
    connect(&chats, &ObservableListBase::listChanged, this, &ChatView::chatsChanged);
    connect(&chats, &ObservableListBase::recordChanged, this, &ChatView::showReader);
    connect(chat::ChatModule::getInstance().controller(), &chat::ChatController::privateChatRefused, this,
            &ChatView::privateChatRefused);
    connect(&Resource::i(), &Resource::textsChanged, this, &ChatView::textsChanged);
    chat::followWritingRights(this, [this] { showReader(); });
    const ChatPointer before =
        chats.find([this](const chat::Chat &chat) { return chat.reader() == m_draft.readerBefore(); });
    if (before)
        setCurrentChat(before);
    else
        chatsChanged();
    connect(&chats, &ObservableListBase::listChanged, this, &ChatView::followNews);
    followNews();
}

// --- New messages

void ChatView::followNews() {
    for (const ChatPointer &chat : PVAPI::chatGetAllChats()) {
        connect(&chat->messages, &ObservableListBase::listChanged, this, &ChatView::markSeen,
                Qt::UniqueConnection);
        connect(&chat->messages, &ObservableListBase::recordChanged, this, &ChatView::markSeen,
                Qt::UniqueConnection);
    }
    markSeen();
}

// Messages on the screen are not new any more.
void ChatView::markSeen() {
    if (isVisible() && m_currentChat) {
        for (const auto &message : m_currentChat->messages)
            message->novel = message->novel && message->hidden;
    }
    whomBtn->setNewMessage(isVisible() && hasNews());
    emit newsChanged();
}

bool ChatView::hasNews() const {
    return ModelsFacade::getChatSettings().hasMarks() &&
           PVAPI::chatGetAllChats().find([](const chat::Chat &chat) { return chat.hasNews(); });
}

void ChatView::showEvent(QShowEvent *) {
    markSeen();
}

// --- The chat on the screen

void ChatView::chatsInserted(int first, int last) {
    for (int row = first; row <= last; ++row) {
        const ChatPointer chat = PVAPI::chatGetAllChats().at(row);
        if (chat->makeActive)
            setCurrentChat(chat);
    }
}

void ChatView::chatsChanged() {
    if (const ChatPointer awaited = m_whom ? PVAPI::chatGetPrivateChatByUserId(m_whom->userId) : nullptr)
        return setCurrentChat(awaited);
    const auto &chats = PVAPI::chatGetAllChats();
    if (m_currentChat ? chats.contains(m_currentChat) : chats.isEmpty())
        return;
    const ChatPointer anew = m_currentChat ? findChat(m_currentChat->id) : nullptr;
    setCurrentChat(anew ? anew : chats.first());
}

void ChatView::privateChatRefused(const QString &userId) {
    if (!m_whom || m_whom->userId != userId)
        return;
    m_whom = nullptr;
    readerChanged(Change::Other);
}

void ChatView::textsChanged() {
    if (m_currentChat)
        m_whom = nullptr;
    readerChanged(Change::Other);
}

void ChatView::setCurrentChat(const ChatPointer &chat, Change change) {
    const bool isSentAgain = chat && m_currentChat && chat != m_currentChat && chat->id == m_currentChat->id;
    if (!isSentAgain) {
        m_messages->list.clear();
        dataGroup->followEnd();
    }
    m_messages->setSource(chat ? &chat->messages : nullptr);
    m_currentChat = chat;
    m_whom = nullptr;
    if (chat)
        chat->makeActive = false;
    readerChanged(change);
    markSeen();
}

void ChatView::setWhom(const std::shared_ptr<WhomVO> &whom) {
    if (whom->userId->isEmpty()) {
        if (const ChatPointer chat = findChat(whom->chatId))
            setCurrentChat(chat, Change::Own);
        return;
    }
    m_whom = whom;
    readerChanged(Change::Own);
    PVAPI::openPrivateChat(whom->userId);
    chatsChanged(); // the private chat may have come while the participant chose
}

void ChatView::readerChanged(Change change) {
    m_draft.setReader(m_whom          ? PrivateChat::readerOf(m_whom->userId)
                      : m_currentChat ? m_currentChat->reader()
                                      : QString(),
                      change);
    showReader();
}

void ChatView::showReader() {
    const QString chat = m_currentChat ? m_currentChat->label() : text("chat", "labelToAll");
    const QString reader = m_whom ? m_whom->label : chat;
    titleLabel->setText(chat);
    dataGroup->setAccessibleName(chat);
    m_kindLabel->setText(isPrivate() ? text("chat", "labelPrivate") : QString());
    // If the view is narrow, the button shows only a picture, so that more room is left for the text. Then
    // the title says who will read it, unless that is everybody.
    const bool isOnlyPicture = !m_whom && width() < dp(leastWidthWithAll);
    const bool isForAll = !m_currentChat || m_currentChat->type == chat::ChatTypes::PUBLIC;
    for (QWidget *label : {titleLabel, m_kindLabel})
        label->setVisible(m_hasTitle || (isOnlyPicture && !isForAll));
    whomBtn->setText(isOnlyPicture ? QString() : reader);
    whomBtn->setPicture(isForOne() ? "lock" : "people");
    whomBtn->setAccessibleName(text("chat", "labelWhom") + ' ' + reader);
    messageTextArea->setPrompt(reader + ':');
    const bool mayWrite = chat::mayWriteIn(m_whom ? nullptr : m_currentChat.get());
    for (QWidget *control : {static_cast<QWidget *>(messageTextArea), static_cast<QWidget *>(chatButton)})
        control->setEnabled(mayWrite);
    chatButton->setAccessibleName(text("chat", "labelSend"));
    update();
}

void ChatView::showTitle(bool isShown) {
    m_hasTitle = isShown;
    showReader();
}

void ChatView::resizeEvent(QResizeEvent *) {
    whomBtn->setMaximumWidth(width() * 2 / 5);
    showReader();
    layout()->activate(); // otherwise the button would be drawn once in its old size
}

// The background of a private chat has another colour. So has the background of the input, if only one person
// will read the text.
void ChatView::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const QRect list = dataGroup->geometry();
    if (isPrivate())
        painter.fillRect(0, 0, width(), list.top(), theme::accentSurface);
    if (isForOne())
        painter.fillRect(0, list.bottom() + 1, width(), height(), theme::accentSurface);
}

// With a hardware keyboard, Enter sends the text, and Ctrl+Enter or Shift+Enter begins a new line. On the
// screen keyboard, Enter begins a new line, since it has no other key for that.
bool ChatView::eventFilter(QObject *object, QEvent *event) {
    const auto *key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event) : nullptr;
    const bool isEnter = key && (key->key() == Qt::Key_Return || key->key() == Qt::Key_Enter);
    if (!isEnter || Device::instance().keyboardHeight() > 0)
        return QWidget::eventFilter(object, event);
    if (key->modifiers() & (Qt::ControlModifier | Qt::ShiftModifier))
        messageTextArea->insertPlainText("\n");
    else if (!key->isAutoRepeat())
        send();
    return true;
}

void ChatView::chooseWhom() {
    Device &device = Device::instance();
    if (device.keyboardHeight() == 0)
        return openChooser();
    connect(&device, &Device::keyboardDeactivated, this, &ChatView::openChooser,
            Qt::ConnectionType(Qt::UniqueConnection | Qt::SingleShotConnection));
    device.hideKeyboard();
}

void ChatView::openChooser() {
    auto *chooser = new WhomUsersPopUp;
    chooser->resize(PopUpSizeManager::getPercentageSquare(window()->width(), window()->height(), 80).size());
    connect(chooser, &WhomUsersPopUp::chosen, this, &ChatView::setWhom);
    chooser->open(this, true);
}

void ChatView::send() {
    messageTextArea->completeWord();
    QString text = messageTextArea->toPlainText();
    const int caret = messageTextArea->textCursor().position();
    if (caret > 0 && text[caret - 1] == '\n')
        text.remove(caret - 1, 1);
    if (m_whom) {
        PVAPI::addPrivateMessage(m_whom->userId, text);
    } else if (m_currentChat && !text.isEmpty()) {
        PVAPI::sendMessage(m_currentChat->id, text);
        dataGroup->scrollToBottom(); // where the message will appear
    }
    messageTextArea->clear();
}

} // namespace palvant::mobile
