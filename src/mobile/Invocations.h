#pragma once

#include <QLocalServer>
#include <QLockFile>

namespace palvant::mobile {

// One program runs for each storage directory. It is told of the starts that come after its own.
class Invocations final : public QObject {
    Q_OBJECT

public:
    Invocations();

    // False when the program runs already: it has got these arguments, and this start has nothing more to do.
    bool begin(const QStringList &arguments);

signals:
    void invoked(const QStringList &arguments);

private:
    bool handOver(const QStringList &arguments) const;
    void receive();

    const QString m_name;
    QLockFile m_lock;
    QLocalServer m_server;
};

} // namespace palvant::mobile
