#include "Measure.h"

#include "platform/rtmp/Connection.h"
#include "platform/rtmp/Server.h"

#include <unistd.h>

using namespace palvant;

static constexpr int kConnections = 2000;

// Accepts all clients. The server runs in a process of its own, so that only the client's side is measured.
static int serve() {
    rtmp::Server server;
    if (!server.listen())
        return 1;
    QObject::connect(&server, &rtmp::Server::requested, [](rtmp::Peer *peer) { peer->accept(); });
    std::printf("%d\n", server.port());
    std::fflush(stdout);
    return QCoreApplication::exec();
}

static double residentBytes() {
    QFile file("/proc/self/statm");
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ').value(1).toDouble() * sysconf(_SC_PAGESIZE)
                                      : 0;
}

// Measures what an idle connection costs: its bytes on the heap, and the memory that the process takes for
// it.
int main(int argc, char **argv) {
    QCoreApplication application(argc, argv);
    if (argc > 1)
        return serve();

    QProcess server;
    server.start(application.applicationFilePath(), {"serve"});
    if (!server.waitForReadyRead())
        return 1;
    const QString url = "rtmp://127.0.0.1:" + server.readLine().trimmed() + "/idle";

    std::vector<std::unique_ptr<rtmp::Connection>> connections;
    const auto connectMore = [&](int count) {
        int open = 0;
        for (int i = 0; i < count; ++i) {
            connections.push_back(std::make_unique<rtmp::Connection>());
            QObject::connect(connections.back().get(), &rtmp::Connection::reported, [&] {
                if (++open == count)
                    application.quit();
            });
            connections.back()->open(url);
        }
        application.exec();
    };
    connectMore(1); // all others share what the first one has made
    const double heap = benchmark::held();
    const double resident = residentBytes();
    connectMore(kConnections);
    std::printf("%d idle connections: %.1f KB each counted on the heap, %.1f KB each of the process\n",
                kConnections, (benchmark::held() - heap) / kConnections / 1024,
                (residentBytes() - resident) / kConnections / 1024);
    server.kill();
    server.waitForFinished();
}
