#pragma once

#include "lib/texts/FlexLocalizer.h"

#include <QAbstractItemView>

namespace palvant::test {

// Finds texts that stay English after another language was chosen. Make this object while the language is
// English.
class EnglishTexts {
public:
    EnglishTexts() {
        for (const BundlePointer &bundle : FlexLocalizer::instance().selectedLocale()->bundles) {
            for (const QString &key : bundle->keys())
                m_texts += bundle->getFormatedString(key);
        }
        m_texts -= "Participant"; // the server uses this word as the name of a role, too
        m_texts.removeIf([](const QString &text) { return !text.contains(QRegularExpression("[a-z]{2}")); });
    }

    QString in(const QWidget &window) const {
        QStringList found;
        for (const QWidget *control : window.findChildren<QWidget *>())
            found += textsOf(*control);
        found.removeIf([this](const QString &text) { return !m_texts.contains(text); });
        return found.join(", ");
    }

private:
    static QStringList textsOf(const QWidget &control) {
        QStringList texts{control.accessibleName(), control.toolTip(), control.windowTitle()};
        for (const char *property : {"text", "placeholderText"})
            texts += control.property(property).toString();
        const auto *table = qobject_cast<const QAbstractItemView *>(&control);
        const QAbstractItemModel *model = table ? table->model() : nullptr;
        for (int column = 0; model && column < model->columnCount(); ++column) {
            texts += model->headerData(column, Qt::Horizontal).toString();
            texts += model->index(0, column).data().toString();
        }
        return texts;
    }

    QSet<QString> m_texts;
};

} // namespace palvant::test
