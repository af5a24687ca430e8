#pragma once

#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QPlainTextEdit>

namespace palvant {

struct SmileyVO;

// Shows one emoticon for each to pick from, and the name of the one that the mouse or the keyboard is on.
class SmilesPanel : public QWidget {
    Q_OBJECT

public:
    SmilesPanel();

signals:
    void addSmiley(const QString &code);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;
};

// Opens the panel above itself. The code of the picked emoticon goes to the input, where its cursor is.
class SmileyButton : public ButtonWithIcon {
    Q_OBJECT

public:
    explicit SmileyButton(QPlainTextEdit *inputArea, QWidget *parent = nullptr);

signals:
    void addSmiley(const QString &code);
};

} // namespace palvant
