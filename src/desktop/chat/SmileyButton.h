#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QPlainTextEdit>

namespace palvant {

struct SmileyVO;

// Shows all emoticons. The line below them shows the name of the emoticon that is under the mouse or has the
// focus.
class SmilesPanel : public QWidget {
    Q_OBJECT

public:
    SmilesPanel();

signals:
    void addSmiley(const QString &code);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
};

// A button that opens the panel with the emoticons. The code of the chosen emoticon is put into the input, at
// the text cursor.
class SmileyButton : public ButtonWithIcon {
    Q_OBJECT

public:
    explicit SmileyButton(QPlainTextEdit *inputArea, QWidget *parent = nullptr);

signals:
    void addSmiley(const QString &code);
};

} // namespace palvant
