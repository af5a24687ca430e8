#include "Measure.h"
#include "Setting.h"
#include "platform/device/FileReference.h"
#include "support/PublicPrograms.h"

// Uploads a file of 2.3 GB to nginx, which answers when it has the whole file. Measures how evenly the
// progress bar moves, how long the program pauses at most, and how much memory it takes.

using namespace palvant;

namespace {

constexpr qint64 size = 2'300'000'000;

const QByteArray portal = R"(
http {
    client_max_body_size 0; client_body_temp_path body; proxy_temp_path proxy;
    fastcgi_temp_path fastcgi; uwsgi_temp_path uwsgi; scgi_temp_path scgi;
    server {
        listen 127.0.0.1:PORT;
        location /Do { proxy_pass http://127.0.0.1:PORT/taken; proxy_method GET; proxy_pass_request_body off;
                       proxy_set_header Content-Length ""; }
        location /taken { return 200 "0"; }
    }
})";

// The most memory that this process has taken so far, in megabytes.
double peak() {
    QFile file("/proc/self/status");
    if (!file.open(QFile::ReadOnly))
        return 0;
    const QByteArray status = file.readAll();
    return status.mid(status.indexOf("VmHWM:") + 6).simplified().split(' ').value(0).toDouble() / 1024;
}

} // namespace

int main(int argc, char **argv) {
    const benchmark::Setting setting(argc, argv, PlayerType::MOBILE);
    const test::Nginx nginx(portal);
    QTemporaryFile file;
    if (!file.open() || !file.resize(size))
        qFatal("no file to send");

    FileReference reference(file.fileName());
    QNetworkAccessManager network;
    QElapsedTimer whole, step, pause;
    qint64 before = 0, longestStep = 0, longestPause = 0;
    double largestStep = 0;
    QObject::connect(&reference, &FileReference::progress, [&](qint64 sent, qint64 total) {
        longestStep = std::max(longestStep, step.restart());
        largestStep =
            std::max(largestStep, 100. * double(sent - std::exchange(before, sent)) / double(total));
    });
    QTimer ticks;
    QObject::connect(&ticks, &QTimer::timeout,
                     [&] { longestPause = std::max(longestPause, pause.restart()); });
    QObject::connect(&reference, &FileReference::answered, [&](const QString &answer) {
        std::printf("%.1f s, answer \"%s\"; the bar: at most %lld ms between two steps, and %.1f %% at once; "
                    "pauses of at most %lld ms\n",
                    double(whole.elapsed()) / 1000, qPrintable(answer), longestStep, largestStep,
                    longestPause);
        QCoreApplication::quit();
    });
    QObject::connect(&reference, &FileReference::failed,
                     [](const QString &reason) { qFatal("%s", qPrintable(reason)); });

    const double memory = peak();
    whole.start();
    step.start();
    pause.start();
    ticks.start(0);
    reference.upload(network, QUrl(nginx.webAddress() + "Do"), {{"name", "film"}});
    QCoreApplication::exec();
    std::printf("%.0f MB of memory\n", peak() - memory);
}
