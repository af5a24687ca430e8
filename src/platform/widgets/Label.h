#pragma once

#include <QLabel>
#include <QTextOption>

namespace palvant {

// A text in the font and colour of its style name: "title", "muted", "errorTip". Always plain text. One line,
// which ends in an ellipsis where there is no room, unless it may wrap; then a long word wraps, too.
class Label : public QLabel {
    Q_OBJECT

public:
    explicit Label(const QString &styleName = {}, const QString &text = {}, QWidget *parent = nullptr);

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
