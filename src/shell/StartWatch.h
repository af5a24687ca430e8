#pragma once

#include "lib/clock/Clock.h"

#include <QPointer>

namespace palvant {

class AlertEX;
class SystemEvent;

namespace shell {

// If the server takes too long while the room loads, asks the participant whether to wait or to go back. The
// time in which the participant types a password or fills in the profile doesn't count.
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

    Timer m_everySecond;
    int m_idle = 0; // seconds since the last progress
    QPointer<AlertEX> m_question;
};

} // namespace shell

} // namespace palvant
