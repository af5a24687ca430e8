#pragma once

#include "lib/clock/Clock.h"
#include "platform/device/FileDownload.h"

#include <QPointer>

namespace palvant::resources {

// Downloads a file that the room shows. If the file stops coming, the download starts again, up to five times
// in all. At the end it emits loaded() or failed(), and deletes itself.
class Download final : public QObject {
    Q_OBJECT

public:
    // Where to put the file. It is asked before each try, with the number of tries that have failed.
    using Place = std::function<QString(int failures)>;

    // The download begins at once. The file appears at its path only when it is complete.
    Download(QNetworkAccessManager &network, const QUrl &address, const Place &place, QObject *parent);
    ~Download() override { drop(); }

signals:
    void progress(qint64 received, qint64 total); // the total is below 1 while the size is unknown
    void loaded(const QString &path);
    void failed();

private:
    void begin();
    void watch();
    void finished(const QString &error);
    void repeat(const QString &reason);
    void end(const QString &error);
    void drop();

    QNetworkAccessManager &m_network;
    const QUrl m_address;
    const Place m_place;
    QString m_path;
    QPointer<FileDownload> m_load;
    int m_loads = 0;
    qint64 m_received = 0;
    qint64 m_receivedBefore = 0; // at the last check by watch()
    int m_silence = 0;           // number of checks at which nothing had come yet
    Timer m_watch;
    Timer m_pause;
};

} // namespace palvant::resources
