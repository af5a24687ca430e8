#pragma once

#include <QWidget>

namespace palvant::whiteboard {

class WhiteBoardView;

// A whiteboard for itself: white paper, and the panels that serve a board whose host has none of its own.
class PlainBoard final : public QWidget {
    Q_OBJECT

public:
    explicit PlainBoard(QWidget *parent = nullptr);

    WhiteBoardView *const view;
};

} // namespace palvant::whiteboard
