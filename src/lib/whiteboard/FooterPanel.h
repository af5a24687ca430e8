#pragma once

#include <QWidget>

namespace palvant::whiteboard {

// Shows and hides what lies around a board and on it.
class FooterPanel final : public QWidget {
    Q_OBJECT

public:
    explicit FooterPanel(QWidget *parent = nullptr);

    // Named by a text of the bundle "whiteboard".
    void addSwitch(const char *name, const QString &picture, QWidget *switched);
};

} // namespace palvant::whiteboard
