#pragma once

#include <QPlainTextEdit>

namespace palvant {

// A text of several lines to type in: as tall as its lines, of which it shows no more than the greatest
// number. Its prompt is its name for a screen reader as well.
class TextAreaExtended : public QPlainTextEdit {
    Q_OBJECT

public:
    explicit TextAreaExtended(int maxHeightInLines, QWidget *parent = nullptr);

    void setPrompt(const QString &prompt);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void fit();

    const int m_maxHeightInLines;
    int m_lines = 1;
};

} // namespace palvant
