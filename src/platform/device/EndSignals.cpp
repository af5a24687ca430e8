#include "platform/device/EndSignals.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QSocketNotifier>

#ifdef Q_OS_UNIX
#include <csignal>
#include <unistd.h>
#endif

namespace palvant {

static constexpr int patience = 60'000; // after that, the user has decided to stay logged in

static QDeadlineTimer ending; // runs while the system wants the program to end

bool mustEnd() {
    return !ending.hasExpired();
}

#ifdef Q_OS_UNIX

static int pipeEnds[2]; // the handler of a signal may do very little: it writes a byte

static void followSignals() {
    if (pipe(pipeEnds) != 0)
        return;
    auto *notice = new QSocketNotifier(pipeEnds[0], QSocketNotifier::Read, qApp);
    QObject::connect(notice, &QSocketNotifier::activated, notice, [notice] {
        notice->setEnabled(false);
        ending.setRemainingTime(patience);
        QApplication::quit();
    });
    struct sigaction action {};
    action.sa_handler = [](int) { [[maybe_unused]] const ssize_t written = write(pipeEnds[1], "", 1); };
    action.sa_flags = int(SA_RESETHAND) | SA_RESTART;
    for (const int signal : {SIGTERM, SIGHUP, SIGINT}) {
        struct sigaction before {};
        sigaction(signal, nullptr, &before);
        if (before.sa_handler != SIG_IGN) // otherwise the program was started with "nohup"
            sigaction(signal, &action, nullptr);
    }
}

#else

static void followSignals() {}

#endif

void endInOrder() {
    QObject::connect(qApp, &QGuiApplication::commitDataRequest, qApp,
                     [] { ending.setRemainingTime(patience); });
    followSignals();
}

} // namespace palvant
