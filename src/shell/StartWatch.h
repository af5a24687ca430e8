#pragma once

#include "lib/clock/Clock.h"

#include <QPointer>

namespace palvant {

class AlertEX;
class SystemEvent;

namespace shell {

// Tells a participant when the server takes long over letting them in or opening the room, and lets them wait
// on or go back. The time that they take themselves, for a password or their profile, doesn't count.
class StartWatch final : public QObject {
    Q_OBJECT

public:
    StartWatch();

signals:
    void backToStart();

private:
    void proceed();
    void end();
    void check();

    Timer m_looks;
    int m_idle = 0; // looks since the start has last gone on
    QPointer<AlertEX> m_question;
};

} // namespace shell

} // namespace palvant
