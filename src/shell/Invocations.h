#pragma once

#include <QLocalServer>
#include <QLockFile>

#include <optional>

namespace palvant::shell {

// Lets only one program run for each storage directory. When the program is started again, the one that runs
// gets the arguments.
class Invocations final : public QObject {
    Q_OBJECT

public:
    Invocations();

    // Returns the directory where the program runs. If it runs in none or in several of them, returns the one
    // where it was used last, and the first one if it was never used.
    static QString directoryInUse(const QStringList &directories);
    // Calls the function if the program doesn't run in this directory. It can't start there meanwhile.
    static void whereNobodyRuns(const QString &directory, const std::function<void()> &run);

    // Returns nothing if this program is to run. Otherwise the program runs already, and this one has to end
    // with the returned exit code: EXIT_SUCCESS if the other one has the arguments, EXIT_FAILURE if it
    // doesn't answer.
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
