#include "shell/ParamsLoader.h"

#include "lib/log/Guard.h"
#include "platform/device/AnswerLimit.h"

#include <QDomDocument>
#include <QNetworkProxyFactory>

namespace palvant::shell {

static constexpr int patience = 20'000;
static constexpr int proxyPatience = 5'000;
static constexpr int mostRedirects = 10;
// Qt needs minutes to read a megabyte of XML in which each element lies in the one before.
static constexpr qint64 longest = 1 << 16;

ParamsLoader::ParamsLoader(QObject *parent) : QObject(parent) {
    m_proxyPatience.setInterval(proxyPatience);
}

void ParamsLoader::load(const QUrl &address, const QString &code) {
    m_form = "doaction=GetMobileInitialData&code=" + QUrl::toPercentEncoding(code);
    m_redirects = 0;
    findProxy(address);
}

// A company can give its computers a script that names the proxy. Elsewhere the script may be out of reach,
// and Qt would wait for it before each request, for minutes, while the whole program stands still. So another
// thread asks first. If it gets no answer, the program does without a proxy.
void ParamsLoader::findProxy(const QUrl &address) {
    const auto proceed = [=, this](bool hasAnswer) {
        m_proxyPatience.stop();
        QNetworkProxyFactory::setUseSystemConfiguration(hasAnswer);
        post(address);
    };
    m_proxyPatience.disconnect();
    m_proxyPatience.callOnTimeout(this, [=, this] {
        m_proxySearch.reset();
        proceed(false);
    });
    m_proxyPatience.start();
    m_proxySearch.emplace(
        [address](auto &mailbox) {
            QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(address));
            mailbox.send(true);
        },
        proceed);
}

void ParamsLoader::stop() {
    m_proxyPatience.stop();
    m_proxySearch.reset();
    if (!m_reply)
        return;
    m_reply->disconnect(this);
    m_reply->abort();
    std::exchange(m_reply, nullptr)->deleteLater();
}

void ParamsLoader::post(const QUrl &address) {
    QNetworkRequest request(address);
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/x-www-form-urlencoded");
    // If Qt followed a redirection itself, it would leave out the form.
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    request.setTransferTimeout(patience);
    m_reply = m_network.post(request, m_form);
    limitAnswer(m_reply, longest);
    connect(m_reply, &QNetworkReply::finished, this,
            [this] { guarded(u"paramsLoader", [this] { finished(); }); });
}

void ParamsLoader::finished() {
    QNetworkReply *const reply = std::exchange(m_reply, nullptr);
    reply->deleteLater();
    const QUrl target = reply->attribute(QNetworkRequest::RedirectionTargetAttribute).toUrl();
    if (reply->error() != QNetworkReply::NoError)
        return emit failed(reply->errorString());
    if (target.isEmpty())
        return read(reply->readAll());
    const QUrl next = reply->url().resolved(target);
    const bool isAsSafe = next.scheme() == "https" || next.scheme() == reply->url().scheme();
    if (++m_redirects > mostRedirects || !isAsSafe)
        return emit failed("The portal redirects to where the code must not go");
    post(next);
}

void ParamsLoader::read(const QByteArray &reply) {
    QDomDocument document;
    QString error;
    if (!document.setContent(reply, true, &error))
        return emit failed(error);
    const QDomElement root = document.documentElement();
    const QDomElement data = root.firstChildElement("initial_data");
    QVariantMap parameters;
    for (QDomElement one = data.firstChildElement(); !one.isNull(); one = one.nextSiblingElement())
        parameters[one.localName()] = one.text();
    if (!parameters.value("serverAddress").toString().isEmpty())
        emit loaded(parameters);
    else if (const QDomElement refusal = root.firstChildElement("error"); data.isNull() && !refusal.isNull())
        emit refused(refusal.text());
    else
        emit failed("There are no start parameters in the reply");
}

} // namespace palvant::shell
