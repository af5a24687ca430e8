#include "platform/widgets/RichText.h"

#include "platform/widgets/LongText.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/WebLink.h"

namespace palvant {

static constexpr int widestLine = 900;

static QString attribute(const QString &attributes, const QString &name) {
    const QRegularExpression pattern(QString(R"re(\b%1\s*=\s*(?:"([^"]*)"|'([^']*)'))re").arg(name),
                                     QRegularExpression::CaseInsensitiveOption);
    const auto found = pattern.match(attributes);
    const QString value = found.captured(1) + found.captured(2);
    return value.isEmpty() ? QString()
                           : QString(" %1=\"%2\"").arg(name, QString(value).replace('"', "&quot;"));
}

// Removes all tags that aren't in the list of known ones, so that Qt never sees a picture or a style sheet.
static QString simple(const QString &markup) {
    static const QHash<QString, QString> known{{"b", {}},  {"strong", {}}, {"i", {}},         {"em", {}},
                                               {"u", {}},  {"br", {}},     {"ul", {}},        {"ol", {}},
                                               {"li", {}}, {"p", "align"}, {"font", "color"}, {"a", "href"}};
    static const QRegularExpression tags(R"(<(/?)([a-zA-Z]+)((?:[^<>"']|"[^"]*"|'[^']*')*+)>)");
    QString result;
    qsizetype done = 0;
    const auto text = [&](qsizetype end) {
        result += markup.mid(done, end - done).replace('<', "&lt;").replace('\n', "<br>");
    };
    for (auto tag = tags.globalMatch(markup); tag.hasNext();) {
        const auto found = tag.next();
        text(found.capturedStart());
        done = found.capturedEnd();
        const QString name = found.captured(2).toLower();
        const auto one = known.find(name);
        if (one == known.end())
            continue;
        result += '<' + found.captured(1) + name;
        if (!one->isEmpty())
            result += attribute(found.captured(3), *one);
        result += '>';
    }
    text(markup.size());
    return result;
}

RichText::RichText(const QString &markup, QWidget *parent) : QTextBrowser(parent) {
    setOpenLinks(false);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    viewport()->setAutoFillBackground(false);
    document()->setDocumentMargin(0);
    m_measured.setDocumentMargin(0);
    layOutQuickly(document());
    layOutQuickly(&m_measured);
    QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
    connect(this, &QTextBrowser::anchorClicked, this, openWebLink);
    setMarkup(markup);
}

void RichText::setMarkup(const QString &markup) {
    const QString html = simple(markup);
    setHtml(html);
    m_measured.setDefaultFont(font());
    m_measured.setHtml(html);
    setAccessibleName(toPlainText());
    fit();
    updateGeometry();
}

int RichText::heightForWidth(int width) const {
    m_measured.setTextWidth(width);
    return int(std::ceil(m_measured.size().height()));
}

QSize RichText::sizeHint() const {
    m_measured.setTextWidth(dp(widestLine));
    const int width = int(std::ceil(m_measured.idealWidth()));
    return {width, heightForWidth(width)};
}

QSize RichText::minimumSizeHint() const {
    return {0, std::min(heightForWidth(width()), 2 * fontMetrics().lineSpacing())};
}

// Decides here whether there is a scroll bar. Qt would show one for a moment at each change of size, and the
// text would jump.
void RichText::fit() {
    const bool scrolls = heightForWidth(width()) > height();
    setVerticalScrollBarPolicy(scrolls ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    // Tab stops here only if the keyboard can do something: open a link, or scroll the text.
    setFocusPolicy(scrolls || toHtml().contains("<a href") ? Qt::StrongFocus : Qt::NoFocus);
}

bool RichText::event(QEvent *event) {
    if (event->type() == QEvent::Resize)
        fit();
    return QTextBrowser::event(event);
}

} // namespace palvant
