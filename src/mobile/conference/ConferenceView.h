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

// The participants who broadcast in the room. Their pictures are as large as possible. If the pictures would
// be too small, the view scrolls.
class ConferenceView final : public QWidget {
    Q_OBJECT

public:
    explicit ConferenceView(QWidget *parent = nullptr);

    Label *const titleLabel;

    // Returns false if there are only free places.
    bool isAnybodyOnAir() const;

signals:
    // Other participants are on air than before, or no participant is.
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
