#pragma once

#include "modules/chat/ChatModel.h"

#include <QPlainTextEdit>
#include <QPointer>

namespace palvant::chat {

// What a participant is writing, and for whom. The text outlives the view: the next one goes on with it.
class Draft {
public:
    // The participant's own choice takes a half-typed text along. Any other change puts it aside with those
    // whom it was typed for.
    enum class Change { Own, Other };

    Draft(ChatModel *model, QPlainTextEdit *input) : m_model(model), m_input(input) {}
    ~Draft();
    Q_DISABLE_COPY_MOVE(Draft)

    // The one of the last view; empty without one.
    QString readerBefore() const { return m_model->drafts.reader; }
    // As Chat::reader() and PrivateChat::readerOf() name them.
    void setReader(const QString &reader, Change change);

private:
    const QPointer<ChatModel> m_model;
    QPlainTextEdit *const m_input;
    QString m_reader;
};

} // namespace palvant::chat
