#include "shell/Invocations.h"

#include "lib/store/Storage.h"

#include <QLocalSocket>

namespace palvant::shell {

static constexpr int patience = 5000;
static constexpr int step = 100;
static const QString lockName = "running", useName = "lastUse";
// On Wayland, a program that the participant starts by a click finds here its right to come to the front. Qt
// uses it for the next window that asks to be activated.
static constexpr const char *activation = "XDG_ACTIVATION_TOKEN";

// In a folder that only this user gets into: the arguments may hold the code of a room.
static QString socketName() {
    const QByteArray place = QDir(Storage::directory()).canonicalPath().toUtf8();
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/palvant-" +
           QCryptographicHash::hash(place, QCryptographicHash::Md5).toHex();
}

Invocations::Invocations()
    : m_name((QDir().mkpath(Storage::directory()), socketName())), m_lock(Storage::path(lockName)) {
    m_lock.setStaleLockTime(0);
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    connect(&m_server, &QLocalServer::newConnection, this, &Invocations::receive);
}

QString Invocations::directoryInUse(const QStringList &directories) {
    const auto use = [](const QString &directory) {
        QLockFile lock(directory + '/' + lockName);
        lock.setStaleLockTime(0);
        const bool isRunning = !lock.tryLock(0) && lock.error() == QLockFile::LockFailedError;
        return std::pair(isRunning, QFileInfo(directory + '/' + useName).lastModified().toMSecsSinceEpoch());
    };
    return *std::ranges::max_element(directories, {}, use);
}

void Invocations::whereNobodyRuns(const QString &directory, const std::function<void()> &run) {
    QLockFile lock(directory + '/' + lockName);
    lock.setStaleLockTime(0);
    if (lock.tryLock(0))
        run();
}

std::optional<int> Invocations::begin(const QStringList &arguments) {
    for (const QDeadlineTimer end(patience);
         !m_lock.tryLock(step) && m_lock.error() == QLockFile::LockFailedError;) {
        if (handOver(arguments))
            return EXIT_SUCCESS;
        if (!end.hasExpired())
            continue;
        QLocalSocket socket;
        socket.connectToServer(m_name);
        if (socket.waitForConnected(step)) {
            qWarning("The program runs already, but does not answer.");
            return EXIT_FAILURE;
        }
        // Nobody is there: the lock is damaged, or from another computer.
        QFile::remove(Storage::path(lockName));
        m_lock.tryLock(step);
        break;
    }
    QLocalServer::removeServer(m_name);
    if (!m_server.listen(m_name))
        qWarning("Links that are opened later won't get here: %s", qPrintable(m_server.errorString()));
    connect(qApp, &QGuiApplication::applicationStateChanged, this, [](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            Storage::write(useName, {});
    });
    return {};
}

bool Invocations::handOver(const QStringList &arguments) const {
    QLocalSocket socket;
    socket.connectToServer(m_name);
    if (!socket.waitForConnected(step))
        return false;
    QDataStream out(&socket);
    out << arguments << qgetenv(activation);
    socket.disconnectFromServer();
    return socket.state() == QLocalSocket::UnconnectedState || socket.waitForDisconnected(patience);
}

void Invocations::receive() {
    QLocalSocket *const socket = m_server.nextPendingConnection();
    connect(socket, &QLocalSocket::disconnected, this, [this, socket] {
        QStringList arguments;
        QByteArray token;
        QDataStream in(socket);
        in >> arguments >> token;
        if (!token.isEmpty())
            qputenv(activation, token);
        socket->deleteLater();
        emit invoked(arguments);
    });
}

} // namespace palvant::shell
