#include "lib/log/Warnings.h"

#include "lib/log/LogUtil.h"

#include <QCoreApplication>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.platform");

QtMessageHandler before = nullptr;

// One that comes again and again must not drive all else out of the log; nor may one that a line of the log
// itself brings about.
void write(const QString &text) {
    static QString last;
    if (std::exchange(last, text) != text)
        log.info("{0}", text);
}

// The log's targets belong to the event thread.
void record(QtMsgType type, const QMessageLogContext &context, const QString &text) {
    before(type, context, text);
    QCoreApplication *const program = QCoreApplication::instance();
    if (program && (type == QtWarningMsg || type == QtCriticalMsg))
        QMetaObject::invokeMethod(
            program, [text] { write(text); }, Qt::QueuedConnection);
}

} // namespace

Warnings::Warnings() {
    before = qInstallMessageHandler(record);
}

Warnings::~Warnings() {
    qInstallMessageHandler(before);
}

} // namespace palvant
