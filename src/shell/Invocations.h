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

    // None when the program is to run. Otherwise it runs already, and this start is over: with EXIT_SUCCESS
    // the other one has got these arguments, with EXIT_FAILURE it does not answer.
    std::optional<int> begin(const QStringList &arguments);

signals:
    void invoked(const QStringList &arguments);

private:
    void receive();

    const QString m_socket;
    QLockFile m_lock;
    QLocalServer m_server;
};

} // namespace palvant::shell
