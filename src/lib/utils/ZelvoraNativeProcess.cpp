/*
 * Passes what a child process prints, and its end, to three virtual handlers that a subclass can
 * replace. Each handler runs inside guarded, because a handler may throw, as errorHandler does,
 * and an exception must not leave a Qt slot. A failed start also ends in exitHandler.
 */
#include "lib/utils/ZelvoraNativeProcess.h"

#include "lib/log/Guard.h"

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.utils.ZelvoraNativeProcess");

} // namespace

ZelvoraNativeProcess::ZelvoraNativeProcess(const QString &executable, QObject *parent) : QObject(parent) {
    m_process.setProgram(executable);
    connect(&m_process, &QProcess::readyReadStandardOutput, this, [this] {
        // The decoder keeps its state between calls, so a character whose UTF-8 bytes arrive in
        // two pieces still comes out whole.
        guarded(u"outputHandler", [this] { outputHandler(m_output(m_process.readAllStandardOutput())); });
    });
    connect(&m_process, &QProcess::readyReadStandardError, this, [this] {
        guarded(u"errorHandler", [this] { errorHandler(m_errors(m_process.readAllStandardError())); });
    });
    connect(&m_process, &QProcess::finished, this,
            [this](int exitCode) { guarded(u"exitHandler", [&] { exitHandler(exitCode); }); });
    connect(&m_process, &QProcess::errorOccurred, this, &ZelvoraNativeProcess::failed);
}

ZelvoraNativeProcess::~ZelvoraNativeProcess() {
    // Without this, the end of the process would call handlers on an object that is half
    // destroyed.
    m_process.disconnect(this);
    m_process.kill();
    m_process.waitForFinished();
}

void ZelvoraNativeProcess::start(const QStringList &arguments) {
    m_process.setArguments(arguments);
    m_process.start();
}

void ZelvoraNativeProcess::command(const QString &line) {
    if (m_process.state() != QProcess::NotRunning)
        m_process.write(line.toUtf8() + '\n');
}

void ZelvoraNativeProcess::failed(QProcess::ProcessError error) {
    // After other errors, such as a crash, the process still emits finished, and calling
    // exitHandler here would make it a second call.
    if (error != QProcess::FailedToStart)
        return;
    // The error has a guard of its own, so that throwing it doesn't skip exitHandler.
    guarded(u"start", [this] { throw Error(m_process.errorString()); });
    guarded(u"exitHandler", [this] { exitHandler(-1); });
}

void ZelvoraNativeProcess::exitHandler(int exitCode) {
    log.debug("Native process exited: {0}", exitCode);
}

void ZelvoraNativeProcess::outputHandler(const QString &text) {
    log.debug("{0}", text);
}

void ZelvoraNativeProcess::errorHandler(const QString &text) {
    throw Error(text);
}

} // namespace palvant
