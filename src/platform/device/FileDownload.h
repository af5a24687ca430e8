#pragma once

#include <QNetworkReply>
#include <QSaveFile>

namespace palvant {

// Downloads a file from the web, and deletes itself at the end. If the download fails, there is no new file,
// and an older file at the same path stays as it was.
class FileDownload final : public QObject {
    Q_OBJECT

public:
    FileDownload(QNetworkAccessManager &network, const QUrl &address, const QString &path);

    // No signal is emitted after this.
    void cancel();

    // The HTTP status of the answer, or 0 if there was no answer.
    int status() const;
    // Whether all bytes have come. A slow disk, or one on another computer, may still need a while for them.
    bool isReceived() const { return m_reply && m_reply->isFinished(); }

signals:
    void progress(qint64 received, qint64 total); // `total` is 0 or less if the size isn't known
    // The text is empty if the file is complete. This signal is never emitted by the constructor.
    void finished(const QString &error);

private:
    bool read();
    void store();
    void end(const QString &error);

    QNetworkReply *m_reply = nullptr;
    const std::shared_ptr<QSaveFile> m_file;
};

} // namespace palvant
