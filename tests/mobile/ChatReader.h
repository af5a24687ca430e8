#pragma once

#include "lib/texts/Resource.h"
#include "mobile/chat/ChatView.h"
#include "mobile/chat/WhomUsersPopUp.h"
#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/chat/views/MessageList.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/userslist/UsersListModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/TextAreaExtended.h"

namespace palvant::test {

// A participant in the room, who sees the chat of the phone client.
class ChatReader {
public:
    explicit ChatReader(room::Room &room)
        : m_participant(room, {ModulesNames::PERMISSIONS, ModulesNames::USERSLIST, ModulesNames::CHAT}) {
        m_participant.enter();
        QTRY_VERIFY(m_participant.notices.contains("Room"));
        auto *column = new QVBoxLayout(&m_participant.window);
        column->setContentsMargins(0, 0, 0, 0);
        column->addWidget(new mobile::ChatView);
        input = window().findChild<TextAreaExtended *>();
        list = window().findChild<chat::MessageList *>();
        QCoreApplication::processEvents();
    }

    QWidget &window() { return m_participant.window; }
    Button *button(const QString &name) {
        for (Button *button : window().findChildren<Button *>()) {
            if (button->accessibleName().startsWith(name))
                return button;
        }
        return nullptr;
    }
    Button *whom() { return button(text("chat", "labelWhom")); }

    // The texts of the messages in the list, without the names.
    QStringList messages() const {
        QStringList texts;
        for (int row = 0; row < list->model()->rowCount(); ++row)
            texts << list->model()->index(row, 0).data().toString().section(": ", 1);
        return texts;
    }

    void say(const QString &text) {
        input->insertPlainText(text);
        tap(button(palvant::text("chat", "labelSend")));
    }
    void choose(const QString &name) {
        tap(whom());
        auto *chooser = window().findChild<mobile::WhomUsersPopUp *>();
        QVERIFY(chooser);
        auto *entries = chooser->findChild<QListView *>();
        const auto found = entries->model()->match(entries->model()->index(0, 0), Qt::DisplayRole, name);
        QVERIFY2(!found.isEmpty(), qPrintable(name));
        entries->scrollTo(found.first());
        tap(entries->viewport(), entries->visualRect(found.first()).center());
        QTRY_VERIFY(!window().findChild<mobile::WhomUsersPopUp *>());
    }

    TextAreaExtended *input = nullptr;
    chat::MessageList *list = nullptr;

private:
    Participant m_participant;
};

} // namespace palvant::test
