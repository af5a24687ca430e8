#pragma once

#include "support/Wait.h"

#include <QProcess>

namespace palvant::test {

// The program as people start it, in a process of its own, and a person in front of it. Its cameras are those
// of UsbCameras.
class RealProgram {
public:
    RealProgram(const QString &client, const QString &storage, const QString &link) {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("LD_PRELOAD", PALVANT_PRELOADED);
        environment.insert("LANGUAGE", "en");
        environment.insert("QT_LOGGING_RULES", "*.debug=false");
        m_process.setProcessEnvironment(environment);
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        m_process.start(PALVANT_PROGRAM,
                        {"--client", client, "--devices", "real", "--storage", storage, link});
    }
    ~RealProgram() {
        m_process.kill();
        m_process.waitForFinished();
    }

    bool sees(const QString &text) { return !ask("read").filter(text).isEmpty(); }
    bool isLit(const QString &button) { return !ask("isLit " + button).isEmpty(); }
    QStringList entriesOf(const QString &list) { return ask("list " + list); }

    // These functions wait until the control can be reached.
    bool press(const QString &control) { return insist("press " + control); }
    bool chooseNextIn(const QString &list) { return insist("next " + list); }

    void askToEnd() { m_process.terminate(); } // as the system does when the user logs out
    // Waits for the end. Returns false if the program has crashed, or goes on running.
    bool ends() {
        return waitFor([this] { return hasEnded(); }) && m_process.exitStatus() == QProcess::NormalExit &&
               m_process.exitCode() == 0;
    }

private:
    bool hasEnded() const { return m_process.state() == QProcess::NotRunning; }

    bool insist(const QString &order) {
        return waitFor([&] { return !ask(order).isEmpty(); });
    }

    QStringList ask(const QString &order) {
        m_process.write(order.toUtf8() + '\n');
        const QString mark = "answer:";
        QString line;
        const auto isAnswered = [&] {
            while (m_process.canReadLine() && !line.startsWith(mark))
                line = m_process.readLine().chopped(1);
            return line.startsWith(mark);
        };
        if (!waitFor([&] { return isAnswered() || hasEnded(); }) || !line.startsWith(mark)) {
            QTest::qFail(qPrintable("The program doesn't answer: " + order), __FILE__, __LINE__);
            return {};
        }
        return line.mid(mark.size()).split('\t', Qt::SkipEmptyParts);
    }

    QProcess m_process;
};

} // namespace palvant::test
