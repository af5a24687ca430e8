#include "platform/device/FileDownload.h"

#include "platform/device/CommitFile.h"
#include "platform/widgets/WebLink.h"

#include <QtConcurrentRun>

namespace palvant {

static constexpr qint64 bufferSize = 1 << 20;

FileDownload::FileDownload(QNetworkAccessManager &network, const QUrl &address, const QString &path)
    : QObject(&network), m_file(std::make_shared<QSaveFile>(path)) {
    const bool isOpen = isWebLink(address) && m_file->open(QIODevice::WriteOnly);
    if (!isOpen) {
        const QString error =
            isWebLink(address) ? m_file->errorString() : "No web address: " + address.toString();
        QMetaObject::invokeMethod(
            this, [this, error] { end(error); }, Qt::QueuedConnection);
        return;
    }
    m_reply = network.get(QNetworkRequest(address));
    m_reply->setParent(this);
    m_reply->setReadBufferSize(bufferSize); // so a large file doesn't fill the memory
    connect(m_reply, &QNetworkReply::readyRead, this, &FileDownload::read);
    connect(m_reply, &QNetworkReply::finished, this, [this] {
        if (m_reply->error() != QNetworkReply::NoError)
            return end(m_reply->errorString());
        if (read())
            store();
    });
}

// In a thread of its own, since the sound would stop while a slow disk takes the end of a large file.
void FileDownload::store() {
    auto *stored = new QFutureWatcher<QString>(this);
    connect(stored, &QFutureWatcherBase::finished, this, [this, stored] { end(stored->result()); });
    stored->setFuture(
        QtConcurrent::run([file = m_file] { return commitFile(*file) ? QString() : file->errorString(); }));
}

// When a part can't be written, the rest of the file isn't needed.
bool FileDownload::read() {
    const QByteArray part = m_reply->readAll();
    if (m_file->write(part) != part.size()) {
        m_reply->disconnect(this);
        m_reply->abort();
        end(m_file->errorString());
        return false;
    }
    emit progress(m_file->pos(), m_reply->header(QNetworkRequest::ContentLengthHeader).toLongLong());
    return true;
}

void FileDownload::cancel() {
    disconnect();
    if (m_reply) {
        m_reply->disconnect(this);
        m_reply->abort();
    }
    deleteLater();
}

int FileDownload::status() const {
    return m_reply ? m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() : 0;
}

void FileDownload::end(const QString &error) {
    emit finished(error);
    deleteLater();
}

} // namespace palvant
