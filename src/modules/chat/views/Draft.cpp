#include "modules/chat/views/Draft.h"

#include "modules/chat/ChatModule.h"
#include "platform/widgets/TextAreaExtended.h"

namespace palvant::chat {

Draft::Draft(ChatModel *model, TextAreaExtended *input) : m_model(model), m_input(input) {
    QObject::connect(ChatModule::getInstance().controller(), &ChatController::notSent, input,
                     [this](const QString &reader) {
                         if (reader == m_reader)
                             takeBack();
                     });
}

Draft::~Draft() {
    if (!m_model)
        return;
    m_model->drafts.texts[m_reader] = m_input->toPlainText();
    m_model->drafts.reader = m_reader;
}

void Draft::setReader(const QString &reader, Change change) {
    const QString before = std::exchange(m_reader, reader);
    if (before == reader)
        return;
    m_input->completeWord();
    const QString typed = m_input->toPlainText();
    if (change == Change::Own && !typed.isEmpty())
        return;
    // Whoever types may not look up. The rest of the sentence must not go to the new reader.
    if (!typed.isEmpty())
        m_input->clearFocus();
    QHash<QString, QString> &texts = m_model->drafts.texts;
    if (change == Change::Other)
        texts[before] = typed;
    const QString next = texts.take(reader);
    if (next == typed)
        return;
    m_input->clear();
    m_input->insertPlainText(next);
}

void Draft::takeBack() {
    const QString text = m_model->drafts.texts.take(m_reader);
    m_input->moveCursor(QTextCursor::End);
    m_input->insertPlainText(m_input->toPlainText().isEmpty() ? text : '\n' + text);
}

} // namespace palvant::chat
