#include "lib/smileys/SmileyParser.h"

#include "lib/smileys/SmileysLibrary.h"

namespace palvant {

// The pattern also finds codes that have no picture. Those stay text as a whole: no other code is looked for
// inside them.
TextFlow SmileyParser::getSmileysArray(const QString &text) {
    static const QRegularExpression codes(R"re([:;=B8][O)(|Dd*Pp$]|[:;B8(\]][=:\-"][/)(|Dd*Pp$>]|\]:->)re"
                                          R"re(|\((?:cool|sweat|smiley|blush|devil)\))re");
    TextFlow flow;
    qsizetype done = 0;
    for (auto found = codes.globalMatch(text); found.hasNext();) {
        const QRegularExpressionMatch code = found.next();
        flow << FlowElement{text.mid(done, code.capturedStart() - done)}
             << FlowElement{code.captured(), SmileysLibrary::smileysDictionary().value(code.captured())};
        done = code.capturedEnd();
    }
    return flow << FlowElement{text.mid(done)};
}

} // namespace palvant
