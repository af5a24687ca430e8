#include "room/Room.h"

#include <QCoreApplication>
#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <algorithm>
#include <cstdio>
#include <limits>

// Measures how long the client for phones takes from its start until it is in a room on this computer: with
// the web engine and without it. Both take turns, and the best time of each counts.

using namespace palvant;

namespace {

constexpr int kTurns = 10;

struct Start {
    double milliseconds = std::numeric_limits<double>::max();
    double megabytes = 0;
};

double megabytes(qint64 process) {
    QFile file(QString("/proc/%1/status").arg(process));
    if (!file.open(QFile::ReadOnly))
        return 0;
    const QByteArray status = file.readAll();
    return status.mid(status.indexOf("VmRSS:") + 6).trimmed().split(' ').first().toDouble() / 1024;
}

void start(const QString &program, room::Room &room, Start &best) {
    const QTemporaryDir storage;
    QProcess client;
    QElapsedTimer clock;
    clock.start();
    client.start(program,
                 {"--client", "phone", "--storage", storage.path(), "--devices", "synthetic", room.link()});
    QEventLoop loop;
    QObject::connect(&room, &room::Room::entered, &loop, &QEventLoop::quit);
    loop.exec();
    if (double(clock.elapsed()) < best.milliseconds)
        best = {double(clock.elapsed()), megabytes(client.processId())};
    client.kill();
    client.waitForFinished();
}

} // namespace

int main(int argc, char **argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QCoreApplication application(argc, argv);
    const QDir built(QCoreApplication::applicationDirPath() + "/..");
    const QTemporaryDir with, without;
    const auto copy = [&](const QString &file, const QTemporaryDir &place) {
        QDir(place.path()).mkpath(QFileInfo(file).path());
        QFile::copy(built.filePath(file), place.filePath(file));
    };
    copy("bin/palvant", with);
    copy("bin/palvant", without);
    copy("lib/palvant/libpalvant_webengine.so", with);
    room::Room room;
    Start rich, poor;
    for (int turn = 0; turn < kTurns; ++turn) {
        start(with.filePath("bin/palvant"), room, rich);
        start(without.filePath("bin/palvant"), room, poor);
    }
    std::printf("in the room after %.0f ms with %.0f MB; without a web engine after %.0f ms with %.0f MB\n",
                rich.milliseconds, rich.megabytes, poor.milliseconds, poor.megabytes);
}
