#pragma once

#include "platform/widgets/Pastable.h"

#include <QPlainTextEdit>

namespace palvant {

// A text of several lines to type in: as tall as its lines, of which it shows no more than the greatest
// number; 0 is none. Its prompt is its name for a screen reader as well.
class TextAreaExtended : public Pastable<QPlainTextEdit> {
    Q_OBJECT

public:
    explicit TextAreaExtended(int maxHeightInLines = 0, QWidget *parent = nullptr);

    // Without it, it always has its greatest height, or eight lines.
    void setAutoResize(bool autoResize);

    void setPrompt(const QString &prompt);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    void fit();

    const int m_maxHeightInLines;
    bool m_autoResize = true;
    int m_lines = 1;
};

} // namespace palvant
