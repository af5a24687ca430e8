#pragma once

#include "lib/clock/Clock.h"
#include "platform/device/FileDownload.h"

#include <QPointer>

namespace palvant::resources {

// What the room shows, on its way to this device. A file that stops coming is asked for again, a few times.
// It ends with `loaded` or `failed`, and deletes itself.
class Download final : public QObject {
    Q_OBJECT

public:
    // Begins at once. There is no file at the path before all of it is here.
    Download(QNetworkAccessManager &network, const QUrl &address, const QString &path, QObject *parent);
    ~Download() override { drop(); }

signals:
    void progress(qint64 received, qint64 total); // below 1 while nobody knows it
    void loaded();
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
    const QString m_path;
    QPointer<FileDownload> m_load;
    int m_loads = 0;
    qint64 m_received = 0;
    qint64 m_receivedBefore = 0; // at the last look
    int m_silence = 0;           // looks without a single byte
    Timer m_watch;
    Timer m_pause;
};

} // namespace palvant::resources
