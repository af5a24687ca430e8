#pragma once

#include <QFileInfo>
#include <QNetworkReply>
#include <QPointer>

namespace palvant {

// A file on this device that the participant has chosen.
class FileReference final : public QObject {
    Q_OBJECT

public:
    explicit FileReference(const QString &path) : m_file(path) {}
    ~FileReference() override { cancel(); }

    QString name() const { return m_file.fileName(); }
    qint64 size() const { return m_file.size(); }

    // Sends a form with these fields and the file, whose field is called "file". At the end, answered() or
    // failed() is emitted. Does nothing if the file is being sent already.
    void upload(QNetworkAccessManager &network, const QUrl &address, const QMap<QString, QString> &fields);
    // No signal is emitted after this.
    void cancel();

signals:
    void progress(qint64 sent, qint64 total);
    void answered(const QString &answer);
    void failed(const QString &reason);

private:
    void finished();

    const QFileInfo m_file;
    QPointer<QNetworkReply> m_reply;
};

} // namespace palvant
