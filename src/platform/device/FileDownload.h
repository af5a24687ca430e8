#pragma once

#include <QNetworkReply>
#include <QSaveFile>

namespace palvant {

// Brings a file from the web into one of this device, and dies when that is over. A failed one leaves no
// file, and one that was there before as it is.
class FileDownload final : public QObject {
    Q_OBJECT

public:
    FileDownload(QNetworkAccessManager &network, const QUrl &address, const QString &path);

    // No signal follows.
    void cancel();

    // The HTTP status of the answer; 0 without one.
    int status() const;

signals:
    void progress(qint64 received, qint64 total); // below 1 while nobody knows it
    // Without an error the file is complete. Never from the constructor.
    void finished(const QString &error);

private:
    bool read();
    void end(const QString &error);

    QNetworkReply *m_reply = nullptr;
    QSaveFile m_file;
};

} // namespace palvant
