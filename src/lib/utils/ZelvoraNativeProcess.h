#pragma once

#include "lib/log/LogUtil.h"

#include <QProcess>
#include <QStringDecoder>

namespace palvant {

// A program that runs beside this one. What it prints goes to the log, what it complains about is reported as
// a failure; neither ends it.
class ZelvoraNativeProcess : public QObject {
public:
    explicit ZelvoraNativeProcess(const QString &executable, QObject *parent = nullptr);
    ~ZelvoraNativeProcess() override;

    void start(const QStringList &arguments = {});
    // At once, whatever the program is doing.
    void exit() { m_process.kill(); }
    // One line to its standard input; nothing when it doesn't run.
    void command(const QString &line);

protected:
    // Comes once for each start, also when the program could not be started (with -1).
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
