#include "platform/widgets/LongText.h"

#include <QTextBoundaryFinder>
#include <QTextDocument>
#include <QTextLayout>

#include <cmath>

namespace palvant {

static constexpr qsizetype longestWord = 1000;
static constexpr qsizetype longestWithFineSpaces = 2000;

QString shownPart(const QString &text, qsizetype longest) {
    if (text.size() <= longest)
        return text;
    const bool splitsCharacter = text[longest - 1].isHighSurrogate();
    return text.left(longest - splitsCharacter) + u'…';
}

// Qt goes on placing the letters of scripts in which that is more than spacing.
QFont fontFor(const QString &text, QFont font) {
    const bool isLong = text.size() > longestWithFineSpaces;
    font.setStyleStrategy(isLong ? QFont::PreferNoShaping : QFont::PreferDefault);
    return font;
}

static bool hasLongWord(const QString &text) {
    if (text.size() <= longestWord)
        return false;
    // Not only blanks end a word: a Chinese text has none.
    QTextBoundaryFinder words(QTextBoundaryFinder::Line, text);
    for (qsizetype begin = 0, end = 0; text.size() - begin > longestWord; begin = end) {
        end = words.toNextBoundary();
        if (end < 0 || end - begin > longestWord)
            return true;
    }
    return false;
}

QTextOption::WrapMode wrapModeFor(const QString &text) {
    return hasLongWord(text) ? QTextOption::WrapAnywhere : QTextOption::WrapAtWordBoundaryOrAnywhere;
}

int heightOfLines(const QString &text, const QFont &font, int width) {
    QTextLayout lines(QString(text).replace('\n', QChar::LineSeparator), fontFor(text, font));
    QTextOption option;
    option.setWrapMode(wrapModeFor(text));
    lines.setTextOption(option);
    lines.beginLayout();
    double height = 0;
    for (QTextLine line = lines.createLine(); line.isValid(); line = lines.createLine()) {
        line.setLineWidth(width);
        height += line.height();
    }
    lines.endLayout();
    return int(std::ceil(height));
}

void layOutQuickly(QTextDocument *document) {
    // This signal comes before Qt lays out the changed text. Both changes lay out the whole text, so the one
    // that makes more of a difference comes first.
    QObject::connect(document, &QTextDocument::contentsChange, document, [document] {
        const QString text = document->toRawText();
        QTextOption lines = document->defaultTextOption();
        const QTextOption::WrapMode mode = wrapModeFor(text);
        if (lines.wrapMode() != mode) {
            lines.setWrapMode(mode);
            document->setDefaultTextOption(lines);
        }
        const QFont font = fontFor(text, document->defaultFont());
        if (font.styleStrategy() != document->defaultFont().styleStrategy())
            document->setDefaultFont(font);
    });
}

} // namespace palvant
