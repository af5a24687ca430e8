#include "modules/chat/views/Draft.h"

#include <QGuiApplication>
#include <QInputMethod>

namespace palvant::chat {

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
    QGuiApplication::inputMethod()->commit(); // completes the word that is still being typed
    const QString typed = m_input->toPlainText();
    if (change == Change::Own && !typed.isEmpty())
        return;
    QHash<QString, QString> &texts = m_model->drafts.texts;
    if (change == Change::Other)
        texts[before] = typed;
    const QString next = texts.take(reader);
    if (next == typed)
        return;
    m_input->clear();
    m_input->insertPlainText(next);
}

} // namespace palvant::chat
