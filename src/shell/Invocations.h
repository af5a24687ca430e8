#pragma once

#include <QLocalServer>
#include <QLockFile>

#include <optional>

namespace palvant::shell {

// One program runs for each storage directory. It is told of the starts that come after its own.
class Invocations final : public QObject {
    Q_OBJECT

public:
    Invocations();

    // The one where the program runs; else, or where it runs in several, the one where it was used last. The
    // first one until then.
    static QString directoryInUse(const QStringList &directories);
    // Does something in a directory where the program doesn't run, and can't start meanwhile.
    static void whereNobodyRuns(const QString &directory, const std::function<void()> &run);

    // None when the program is to run. Otherwise it runs already and has got these arguments, and this start
    // is over: with this exit code, which is 0 unless the other one does not answer.
    std::optional<int> begin(const QStringList &arguments);

signals:
    void invoked(const QStringList &arguments);

private:
    bool handOver(const QStringList &arguments) const;
    void receive();

    const QString m_name;
    QLockFile m_lock;
    QLocalServer m_server;
};

} // namespace palvant::shell
