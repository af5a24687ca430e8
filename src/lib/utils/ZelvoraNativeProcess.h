#pragma once

#include "lib/log/LogUtil.h"

#include <QProcess>
#include <QStringDecoder>

namespace palvant {

// Runs another program. What that program prints goes to the log; what it prints as an error is reported as a
// failure, and it goes on running.
class ZelvoraNativeProcess : public QObject {
public:
    explicit ZelvoraNativeProcess(const QString &executable, QObject *parent = nullptr);
    ~ZelvoraNativeProcess() override;

    void start(const QStringList &arguments = {});
    // Ends the program at once, whatever it is doing.
    void exit() { m_process.kill(); }
    // Writes a line to the program's standard input, if it runs.
    void command(const QString &line);

protected:
    // Called once for each start: when the program has ended, or with -1 when it could not be started.
    virtual void exitHandler(int exitCode);
    virtual void outputHandler(const QString &text);
    virtual void errorHandler(const QString &text);

private:
    void failed(QProcess::ProcessError error);

    QProcess m_process;
    QStringDecoder m_output{QStringDecoder::Utf8};
    QStringDecoder m_errors{QStringDecoder::Utf8};
};

} // namespace palvant
