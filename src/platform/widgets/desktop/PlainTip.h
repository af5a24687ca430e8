#pragma once

#include <QTextDocument>

namespace palvant {

// Foreign text as a tip, which Qt takes for markup where it looks like some.
inline QString plainTip(const QString &text) {
    return Qt::mightBeRichText(text) ? "<span>" + text.toHtmlEscaped() + "</span>" : text;
}

} // namespace palvant
