#pragma once

#include "modules/chat/model/WhomVO.h"
#include "modules/chat/views/Draft.h"

#include <QStackedWidget>

namespace palvant {
class ButtonWithIcon;
class ColorSwatcherPicker;
class SmileyButton;
class TabBarExtended;
class TextAreaExtended;
} // namespace palvant

namespace palvant::desktop {

class ChatArea;
class WhomDropDownList;

// The chats of the room, each in a tab, and a field to write in. The list above the field always shows who
// will read the text.
class ChatView final : public QWidget {
    Q_OBJECT

public:
    ChatView();

signals:
    // The participant has chosen a chat, in this view or in another part of the program.
    void chatChosen();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    using Change = chat::Draft::Change;

    QWidget *createControls();
    void setTexts();

    void followChats();
    // isNews: another participant has opened this chat, so it is announced.
    void addPage(const chat::ChatPointer &chat, bool isNews);
    int indexOf(const QString &chatId) const;
    ChatArea *currentChatArea() const;
    chat::ChatPointer currentChat() const;

    void selectPage(int index, Change change);
    void choose(int index);
    void choosePrivateChat(const chat::ChatPointer &chat);
    void privateChatRefused(const QString &userId);
    void chooseWhom(const chat::WhomVO &whom);
    void closeTab(int index);

    void readerChanged(Change change);
    void showReader();
    bool mayWrite() const;
    void checkRights();

    void chatSay();

    chat::ChatModel &m_model;
    TabBarExtended *const chatSelectorTabBar;
    QStackedWidget *const chatsContainer;
    ButtonWithIcon *const chatSettingsButton;
    WhomDropDownList *const whomDropDown;
    ColorSwatcherPicker *const fontColorPicker;
    ColorSwatcherPicker *const backgroundColorPicker;
    TextAreaExtended *const userMessageInput;
    SmileyButton *const smileyButton;
    ButtonWithIcon *const send;

    QList<ChatArea *> m_areas; // in the order of the tabs
    // The participant who will read the text, while the private chat with them isn't open yet; otherwise
    // null.
    std::shared_ptr<chat::WhomVO> m_whom;
    chat::Draft m_draft;
};

} // namespace palvant::desktop
