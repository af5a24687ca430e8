#pragma once

#include "modules/chat/ChatModel.h"

#include <QPointer>

namespace palvant {
class TextAreaExtended;
}

namespace palvant::chat {

// Keeps the text that the participant is typing, for each reader. When the view is deleted, the text stays in
// the model, and the next view goes on with it.
class Draft {
public:
    // Own: the participant has chosen another reader, and the typed text stays in the input for that reader.
    // Other: the reader changed for another reason. The typed text is kept for its reader, and the input
    // shows the draft for the new one.
    enum class Change { Own, Other };

    Draft(ChatModel *model, TextAreaExtended *input);
    ~Draft();
    Q_DISABLE_COPY_MOVE(Draft)

    // The reader in the previous view, or an empty text if there was no view before.
    QString readerBefore() const { return m_model->drafts.reader; }
    // The reader is a text from Chat::reader() or PrivateChat::readerOf().
    void setReader(const QString &reader, Change change);

private:
    // Puts a text that could not be sent behind what has been typed since.
    void takeBack();

    const QPointer<ChatModel> m_model;
    TextAreaExtended *const m_input;
    QString m_reader;
};

} // namespace palvant::chat
