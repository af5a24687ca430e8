#pragma once

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QVariantMap>

namespace palvant::shell {

// Asks the portal for the start parameters of a room.
class ParamsLoader final : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

    // Ends with one of the signals, unless it is stopped.
    void load(const QUrl &address, const QString &code);
    void stop();

signals:
    void loaded(const QVariantMap &parameters);
    // The portal knows why there are none: the key of the text is "error_" and this.
    void refused(const QString &error);
    void failed(const QString &reason);

private:
    void post(const QUrl &address);
    void finished();
    void read(const QByteArray &reply);

    QNetworkAccessManager m_network;
    QNetworkReply *m_reply = nullptr;
    QByteArray m_form;
    int m_redirects = 0;
};

} // namespace palvant::shell
