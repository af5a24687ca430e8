#pragma once

#include "platform/widgets/LongText.h"

#include <QTextDocument>

namespace palvant {

// Makes a tip from a text that somebody wrote. Qt would take the text for markup if it looks like markup.
inline QString plainTip(const QString &text) {
    const QString shown = shownPart(text);
    return Qt::mightBeRichText(shown) ? "<span>" + shown.toHtmlEscaped() + "</span>" : shown;
}

} // namespace palvant
