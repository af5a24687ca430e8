#pragma once

#include "lib/records/ObservableList.h"
#include "modules/chat/model/WhomVO.h"
#include "platform/widgets/CommitPass.h"

#include <QComboBox>

namespace palvant::desktop {

// Shows who will read the text: everybody, one participant, or the readers of another chat. The participants,
// who may be thousands, are listed only when the list opens.
class WhomDropDownList final : public QComboBox {
    Q_OBJECT

public:
    WhomDropDownList();

    // Shows this reader from now on.
    void select(const std::shared_ptr<chat::WhomVO> &reader);

    void showPopup() override;
    void hidePopup() override;

signals:
    // The participant has chosen a reader, perhaps the same one again.
    void whomDropDownChange(const palvant::chat::WhomVO &whom);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void wheelEvent(QWheelEvent *event) override { event->ignore(); }
    void initStyleOption(QStyleOptionComboBox *option) const override;

private:
    void showSelected();
    void list(const std::vector<std::shared_ptr<chat::WhomVO>> &users);

    ObservableList<chat::WhomVO> m_entries;
    std::shared_ptr<chat::WhomVO> m_selected = std::make_shared<chat::WhomVO>();
    CommitPass m_commit{this, [this] { showSelected(); }};
};

} // namespace palvant::desktop
