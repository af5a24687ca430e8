#pragma once

#include "platform/widgets/CommitPass.h"

namespace palvant {

class Button;

// A bar whose buttons are one choice: each has an equal share of its width, and the chosen one takes no taps.
class ChooserActionBar : public QWidget {
    Q_OBJECT

public:
    explicit ChooserActionBar(QWidget *parent = nullptr);

    // Takes the button over and gives it the look of a tab.
    void addButton(Button *button);

    // -1 until something is chosen. What lies outside comes to the nearest button in the next pass.
    int selectedIndex() const { return m_selectedIndex; }
    void setSelectedIndex(int index);

signals:
    void selectedIndexChanged(int index);
    // After every selection, also of the host's own making.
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
