#include "platform/device/FileReference.h"

#include "platform/device/AnswerLimit.h"
#include "platform/widgets/WebLink.h"

#include <QHttpMultiPart>

namespace palvant {

namespace {

constexpr qint64 longestAnswer = 1 << 20;

QHttpPart part(const QString &disposition) {
    QHttpPart part;
    part.setRawHeader("Content-Disposition", "form-data; " + disposition.toUtf8());
    return part;
}

// Written as browsers do it: characters that would end the quotes or the line are replaced.
QString quoted(QString name) {
    return '"' + name.replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A") + '"';
}

// This file can be sent only once. If the connection breaks, Qt would otherwise send it again by itself, and
// the file could be in the room twice.
class SentFile final : public QFile {
public:
    using QFile::QFile;
    bool reset() override { return pos() == 0; }
};

} // namespace

void FileReference::upload(QNetworkAccessManager &network, const QUrl &address,
                           const QMap<QString, QString> &fields) {
    if (m_reply)
        return;
    if (!isWebLink(address))
        return emit failed("No web address: " + address.toString());
    auto form = std::make_unique<QHttpMultiPart>(QHttpMultiPart::FormDataType);
    auto *content = new SentFile(m_file.filePath(), form.get());
    if (!content->open(QFile::ReadOnly))
        return emit failed(content->errorString());
    for (const auto &[name, value] : fields.asKeyValueRange()) {
        QHttpPart field = part("name=" + quoted(name));
        field.setBody(value.toUtf8());
        form->append(field);
    }
    QHttpPart file = part("name=\"file\"; filename=" + quoted(name()));
    file.setHeader(QNetworkRequest::ContentTypeHeader, "application/octet-stream");
    file.setBodyDevice(content);
    form->append(file);

    m_reply = network.post(QNetworkRequest(address), form.get());
    form.release()->setParent(m_reply);
    limitAnswer(m_reply, longestAnswer);
    connect(m_reply, &QNetworkReply::uploadProgress, this, [this](qint64 sent, qint64 total) {
        if (total > 0) // Qt's last signal has 0 of 0 bytes
            emit progress(sent, total);
    });
    connect(m_reply, &QNetworkReply::finished, this, &FileReference::finished);
}

void FileReference::cancel() {
    if (!m_reply)
        return;
    m_reply->disconnect(this);
    m_reply->abort();
    m_reply->deleteLater();
    m_reply = nullptr;
}

void FileReference::finished() {
    QNetworkReply *const reply = m_reply;
    m_reply = nullptr;
    reply->deleteLater();
    if (reply->error() != QNetworkReply::NoError)
        emit failed(reply->errorString());
    else
        emit answered(QString::fromUtf8(reply->readAll()));
}

} // namespace palvant
