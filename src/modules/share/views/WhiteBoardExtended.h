#pragma once

#include "lib/whiteboard/WhiteBoardView.h"
#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant {
class AlertEX;
}

namespace palvant::share {

// A board that all participants see. What this participant does on it is sent to the server at once.
class WhiteBoardExtended : public whiteboard::WhiteBoardView {
    Q_OBJECT

public:
    explicit WhiteBoardExtended(QWidget *parent = nullptr);
    ~WhiteBoardExtended() override;

    // Shows the page that is open in the area. With a null pointer, the board is empty.
    void setShareArea(const std::shared_ptr<WhiteBoardShareArea> &area);

private:
    void relay();
    void showPage();
    void askToClear(const whiteboard::LayerPointer &layer);
    void askToRemove(const whiteboard::LayerPointer &layer);
    void ask(const QString &question, const QString &title, const QString &yes,
             const std::function<void()> &agreed);
    void closeQuestion();

    std::shared_ptr<WhiteBoardShareArea> m_area;
    QPointer<AlertEX> m_question;
};

} // namespace palvant::share
