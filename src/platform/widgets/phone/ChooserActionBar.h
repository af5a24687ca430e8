#pragma once

#include "platform/widgets/CommitPass.h"

namespace palvant {

class Button;

// A bar of buttons, of which one is selected. All are equally wide. A tap on the selected button does
// nothing.
class ChooserActionBar : public QWidget {
    Q_OBJECT

public:
    explicit ChooserActionBar(QWidget *parent = nullptr);

    // The button now belongs to the bar, and looks like a tab.
    void addButton(Button *button);

    // -1 until a button is selected. An index beyond the ends becomes that of the nearest button in the next
    // pass.
    int selectedIndex() const { return m_selectedIndex; }
    void setSelectedIndex(int index);

signals:
    void selectedIndexChanged(int index);
    // Emitted after each selection, also if setSelectedIndex() made it.
    void changed(int index);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void showSelected();

    QList<Button *> buttons;
    int m_selectedIndex = -1;
    CommitPass commit{this, [this] { showSelected(); }};
};

} // namespace palvant
