#pragma once

#include <QWidget>

namespace palvant {
class ResizableWindowsContainer;
}

namespace palvant::desktop {

// The room: its windows, and the bars and panels around them.
class MainView final : public QWidget {
    Q_OBJECT

public:
    explicit MainView(QWidget *parent);

    ResizableWindowsContainer *const podArea;

private:
    void openDialogs();
};

} // namespace palvant::desktop
