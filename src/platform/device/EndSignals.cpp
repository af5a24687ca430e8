#include "platform/device/EndSignals.h"

#include <QApplication>
#include <QSocketNotifier>

#ifdef Q_OS_UNIX
#include <csignal>
#include <unistd.h>

namespace palvant {

static int pipeEnds[2]; // the handler of a signal may do very little: it writes a byte

void endInOrder() {
    if (pipe(pipeEnds) != 0)
        return;
    auto *notice = new QSocketNotifier(pipeEnds[0], QSocketNotifier::Read, qApp);
    QObject::connect(notice, &QSocketNotifier::activated, notice, [notice] {
        notice->setEnabled(false);
        QApplication::quit();
    });
    struct sigaction action {};
    action.sa_handler = [](int) { [[maybe_unused]] const ssize_t written = write(pipeEnds[1], "", 1); };
    action.sa_flags = int(SA_RESETHAND) | SA_RESTART;
    for (const int signal : {SIGTERM, SIGHUP, SIGINT})
        sigaction(signal, &action, nullptr);
}

} // namespace palvant

#else

void palvant::endInOrder() {}

#endif
