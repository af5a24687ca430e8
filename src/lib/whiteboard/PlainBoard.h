#pragma once

#include <QWidget>

namespace palvant::whiteboard {

class WhiteBoardView;

// A whiteboard that stands alone: on white paper, and with panels of its own.
class PlainBoard final : public QWidget {
    Q_OBJECT

public:
    explicit PlainBoard(QWidget *parent = nullptr);

    WhiteBoardView *const view;
};

} // namespace palvant::whiteboard
