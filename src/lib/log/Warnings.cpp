#include "lib/log/Warnings.h"

#include "lib/log/LogUtil.h"

#include <QCoreApplication>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.platform");

QtMessageHandler previousHandler = nullptr;

// The same warning isn't logged twice in a row. Otherwise it could push all other lines out of the log, or
// never end, if writing the log causes the warning.
void write(const QString &text) {
    static QString last;
    if (std::exchange(last, text) != text)
        log.info("{0}", text);
}

// A warning can come from any thread, but only the main thread may write into the log.
void record(QtMsgType type, const QMessageLogContext &context, const QString &text) {
    previousHandler(type, context, text);
    QCoreApplication *const program = QCoreApplication::instance();
    if (program && (type == QtWarningMsg || type == QtCriticalMsg))
        QMetaObject::invokeMethod(
            program, [text] { write(text); }, Qt::QueuedConnection);
}

} // namespace

Warnings::Warnings() {
    previousHandler = qInstallMessageHandler(record);
}

Warnings::~Warnings() {
    qInstallMessageHandler(previousHandler);
}

} // namespace palvant
