#pragma once

#include <QTextDocument>

namespace palvant {

// Makes a tip from a text that somebody wrote. Qt would take the text for markup if it looks like markup.
inline QString plainTip(const QString &text) {
    return Qt::mightBeRichText(text) ? "<span>" + text.toHtmlEscaped() + "</span>" : text;
}

} // namespace palvant
