#pragma once

#include "lib/clock/Clock.h"

#include <QWidget>

class QPlainTextEdit;
class QSlider;

namespace palvant {
class NetStreamExtended;
}

namespace palvant::desktop {

// For support: shows all figures of a stream, and changes the length of its buffer.
class BroadcastUtils final : public QWidget {
    Q_OBJECT

public:
    explicit BroadcastUtils(QWidget *parent = nullptr);

    void setNetStream(const std::shared_ptr<NetStreamExtended> &netStream);

protected:
    void showEvent(QShowEvent *event) override;
    void hideEvent(QHideEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void refresh();

    std::shared_ptr<NetStreamExtended> m_netStream;
    QSlider *const bufferTimeSlider; // in tenths of a second
    QPlainTextEdit *const ta;
    Timer m_timer{200};
};

} // namespace palvant::desktop
