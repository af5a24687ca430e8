#pragma once

#include <QTextBrowser>

namespace palvant {

// A text in simple markup: line breaks, paragraphs, lists, bold, italic, underlined and coloured text, and
// links. It loads no pictures or other files, and opens only links to the web. anchorClicked() is emitted for
// each link. It wants to be as tall as its text, and scrolls if there is less room.
class RichText : public QTextBrowser {
    Q_OBJECT

public:
    explicit RichText(const QString &markup = {}, QWidget *parent = nullptr);

    void setMarkup(const QString &markup);

    QVariant loadResource(int, const QUrl &) override { return {}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent *event) override;

private:
    void fit();

    mutable QTextDocument m_measured;
};

} // namespace palvant
