#include "support/Suite.h"

#include <QProcess>
#include <QTemporaryDir>

class CommandLineTest final : public QObject {
    Q_OBJECT

private slots:
    void othersOnThisComputerDontReadTheLink() {
        const QTemporaryDir storage;
        QProcess program;
        program.start(PALVANT_PROGRAM, {"--client", "desktop", "--devices", "none", "--storage",
                                        storage.path(), "zelpv://127.0.0.1:1/m/zelpv/4711"});
        const auto commandLine = [&] {
            QFile file(QString("/proc/%1/cmdline").arg(program.processId()));
            return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
        };
        QTRY_VERIFY(commandLine().contains("--storage") && !commandLine().contains("4711"));
        program.kill();
        program.waitForFinished();
    }
};

PALVANT_SUITE(CommandLineTest)
#include "CommandLineTest.moc"
