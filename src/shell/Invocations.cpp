#include "shell/Invocations.h"

#include "lib/store/Storage.h"

#include <QLocalSocket>

namespace palvant::shell {

namespace {

constexpr int patience = 5000;
// A program that is starting or ending has the lock, but does not listen. This lasts for less than a moment.
constexpr int moment = 1000;
constexpr int step = 50;
const QString lockName = "running", useName = "lastUse";
// On Wayland, a program that the participant starts by a click gets a token in this variable. The token gives
// it the right to come to the front. Qt uses it for the next window that asks to be activated.
constexpr const char *activation = "XDG_ACTIVATION_TOKEN";
// Programs with GLib before 2.76, so those of Debian 12, pass the token on only in this older variable.
constexpr const char *olderActivation = "DESKTOP_STARTUP_ID";

// The user's display: ":0", also if a terminal calls its first screen ":0.0".
QString display() {
    static const QRegularExpression screen("\\.\\d+$");
    return qEnvironmentVariable("DISPLAY").remove(screen);
}

// The socket lies in a folder that only this user can open, since the arguments may hold the code of a room.
// Who is logged in a second time, perhaps from home, can't see the program that runs on the other display. So
// each display has a socket of its own.
QString socketOf(const QString &directory) {
    const QByteArray place = (QDir(directory).canonicalPath() + display()).toUtf8();
    return QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + "/palvant-" +
           QCryptographicHash::hash(place, QCryptographicHash::Md5).toHex();
}

bool connectTo(QLocalSocket &program, const QString &name) {
    program.connectToServer(name);
    return program.waitForConnected(step);
}

// A program that has died may have left a lock that is damaged or that names another computer. If nobody
// listens, and the system lets the lock file be deleted, the lock is taken all the same.
bool takeLock(QLockFile &lock, const QString &socket) {
    if (lock.tryLock(0))
        return true;
    QLocalSocket program;
    return lock.error() == QLockFile::LockFailedError && !connectTo(program, socket) &&
           lock.removeStaleLockFile() && lock.tryLock(0);
}

enum class Answer { Received, Silence, Gone };

Answer handOver(const QStringList &arguments, const QString &socket) {
    QLocalSocket program;
    if (!connectTo(program, socket))
        return Answer::Gone;
    QDataStream out(&program);
    out << arguments << qgetenv(activation);
    if (program.waitForReadyRead(patience))
        return Answer::Received;
    return program.state() == QLocalSocket::ConnectedState ? Answer::Silence : Answer::Gone;
}

} // namespace

Invocations::Invocations()
    : m_socket((QDir().mkpath(Storage::directory()), socketOf(Storage::directory()))),
      m_lock(Storage::path(lockName)) {
    m_lock.setStaleLockTime(0);
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    connect(&m_server, &QLocalServer::newConnection, this, &Invocations::receive);
}

QString Invocations::directoryInUse(const QStringList &directories) {
    const auto use = [](const QString &directory) {
        QLockFile lock(directory + '/' + lockName);
        lock.setStaleLockTime(0);
        const bool isRunning =
            !takeLock(lock, socketOf(directory)) && lock.error() == QLockFile::LockFailedError;
        return std::pair(isRunning, QFileInfo(directory + '/' + useName).lastModified().toMSecsSinceEpoch());
    };
    return *std::ranges::max_element(directories, {}, use);
}

void Invocations::whereNobodyRuns(const QString &directory, const std::function<void()> &run) {
    QLockFile lock(directory + '/' + lockName);
    lock.setStaleLockTime(0);
    if (takeLock(lock, socketOf(directory)))
        run();
}

std::optional<int> Invocations::begin(const QStringList &arguments) {
    if (!qEnvironmentVariableIsSet(activation) && qEnvironmentVariableIsSet(olderActivation))
        qputenv(activation, qgetenv(olderActivation));
    // If another program has the lock but doesn't listen, it may be starting or ending: we try again for a
    // moment. After that, it must be running on another computer, and this one runs beside it.
    for (const QDeadlineTimer end(moment); !takeLock(m_lock, m_socket) && !end.hasExpired();) {
        const Answer answer = handOver(arguments, m_socket);
        if (answer != Answer::Gone)
            return answer == Answer::Received ? EXIT_SUCCESS : EXIT_FAILURE;
        if (m_lock.error() != QLockFile::LockFailedError) // in a read-only folder there are no locks
            break;
        QThread::msleep(step);
    }
    QLocalServer::removeServer(m_socket);
    if (!m_server.listen(m_socket))
        qWarning("Links that are opened later won't get here: %s", qPrintable(m_server.errorString()));
    connect(qApp, &QGuiApplication::applicationStateChanged, this, [](Qt::ApplicationState state) {
        // In a thread of its own, since the sound would stop while a busy or distant disk answers.
        const auto noteUse = [file = Storage::path(useName)] { (void)QFile(file).open(QFile::WriteOnly); };
        if (state == Qt::ApplicationActive)
            QThreadPool::globalInstance()->start(noteUse);
    });
    return {};
}

void Invocations::receive() {
    QLocalSocket *const start = m_server.nextPendingConnection();
    connect(start, &QLocalSocket::disconnected, start, &QObject::deleteLater);
    const auto read = [this, start] {
        QStringList arguments;
        QByteArray token;
        QDataStream in(start);
        in.startTransaction();
        in >> arguments >> token;
        if (!in.commitTransaction())
            return;
        start->write("1"); // received
        start->flush();
        if (!token.isEmpty())
            qputenv(activation, token);
        emit invoked(arguments);
    };
    connect(start, &QLocalSocket::readyRead, this, read);
    read(); // the arguments may be here already
}

} // namespace palvant::shell
