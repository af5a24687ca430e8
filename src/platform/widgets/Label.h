#pragma once

#include <QLabel>
#include <QTextOption>

namespace palvant {

// A plain text in the font and colour of its style name: "title", "muted", "errorTip". It has one line, which
// ends in an ellipsis if there is no room. With setWordWrap() it has as many lines as it needs, and also
// breaks long words.
class Label : public QLabel {
    Q_OBJECT

public:
    explicit Label(const QString &styleName = {}, const QString &text = {}, QWidget *parent = nullptr);

    // A very long text is cut.
    void setText(const QString &text);
    void setStyleName(const QString &name);
    void setColor(const QColor &color);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QString line() const;
    QTextOption wrapping() const;
};

} // namespace palvant
