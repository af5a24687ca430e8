#pragma once

#include "lib/whiteboard/ToolGrid.h"
#include "lib/whiteboard/WhiteBoard.h"

namespace palvant {
class Button;
}

namespace palvant::whiteboard {

// The drawing tools of a board in a row or a column, and beside them the settings of the chosen tool.
class HeaderPanel final : public QWidget {
    Q_OBJECT

public:
    HeaderPanel(WhiteBoard &board, Qt::Orientation orientation, QWidget *parent = nullptr);

    // Whether this widget belongs to the settings of a tool.
    static bool isSetting(const QWidget *widget);

private:
    void addTool(const QString &type, const QString &picture);
    void addSettings(ToolModel &tool);
    void showTool();
    void setTexts();

    WhiteBoard &m_board;
    const Qt::Orientation m_orientation;
    std::map<QString, Button *> m_buttons; // by the tool's type
    ToolGrid *m_tools;
    QWidget *m_settings;
};

} // namespace palvant::whiteboard
