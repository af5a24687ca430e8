#pragma once

#include <QWidget>

class QScrollArea;

namespace palvant {
class Label;
}

namespace palvant::conference {
class ConferenceModel;
class SimpleBroadcastingRenderer;
} // namespace palvant::conference

namespace palvant::mobile {

// Who broadcasts in the room. The faces are as large as there is room for all of them; where that would be
// too small, they scroll.
class ConferenceView final : public QWidget {
    Q_OBJECT

public:
    explicit ConferenceView(QWidget *parent = nullptr);

    Label *const titleLabel;

    // There may be free places alone.
    bool isAnybodyOnAir() const;

signals:
    // Others are on air, or nobody.
    void changed();

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void setTexts();
    void follow();
    void arrange();
    void limitReached();

    conference::ConferenceModel &m_model;
    QScrollArea *const rendererContainer;
    std::vector<conference::SimpleBroadcastingRenderer *> m_rows; // in the order of the room's list
};

} // namespace palvant::mobile
