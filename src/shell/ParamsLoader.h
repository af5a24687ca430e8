#pragma once

#include "platform/media/Errand.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTimer>
#include <QVariantMap>

namespace palvant::shell {

// Asks the portal for the start parameters of a room.
class ParamsLoader final : public QObject {
    Q_OBJECT

public:
    explicit ParamsLoader(QObject *parent = nullptr);

    // One of the signals follows, unless stop() is called.
    void load(const QUrl &address, const QString &code);
    void stop();

signals:
    void loaded(const QVariantMap &parameters);
    // The portal has refused. "error_" and this error are the key of a text that says why.
    void refused(const QString &error);
    void failed(const QString &reason);

private:
    void findProxy(const QUrl &address);
    void post(const QUrl &address);
    void finished();
    void read(const QByteArray &reply);

    QNetworkAccessManager m_network;
    std::optional<media::Errand<bool>> m_proxySearch;
    QTimer m_proxyPatience;
    QNetworkReply *m_reply = nullptr;
    QByteArray m_form;
    int m_redirects = 0;
};

} // namespace palvant::shell
