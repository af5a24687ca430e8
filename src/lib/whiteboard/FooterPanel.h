#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// A row of buttons. Each of them shows or hides a widget on a board or beside it.
class FooterPanel final : public QWidget {
    Q_OBJECT

public:
    explicit FooterPanel(QWidget *parent = nullptr);

    // `name` is the key of the button's name in the bundle "whiteboard".
    void addSwitch(const char *name, const QString &picture, QWidget *switched);
};

} // namespace palvant::whiteboard
