#include "modules/resources/Download.h"

#include "lib/log/LogUtil.h"
#include "platform/widgets/WebLink.h"

namespace palvant::resources {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.files.Download");

constexpr int MAX_LOAD_COUNTS = 5;
constexpr double WATCH = 5000;
constexpr int LONGEST_SILENCE = 6; // looks
constexpr double PAUSE = 500;

} // namespace

Download::Download(QNetworkAccessManager &network, const QUrl &address, const QString &path, QObject *parent)
    : QObject(parent), m_network(network), m_address(address), m_path(path), m_watch(WATCH), m_pause(PAUSE) {
    connect(&m_watch, &Timer::ticked, this, &Download::watch);
    connect(&m_pause, &Timer::ticked, this, &Download::begin);
    if (isWebLink(address))
        begin();
    else // whoever asks must be able to listen first
        QMetaObject::invokeMethod(
            this, [this] { fail("No web address"); }, Qt::QueuedConnection);
}

void Download::begin() {
    log.info("Load document with source {0}", m_address.toString());
    ++m_loads;
    m_received = m_receivedBefore = m_silence = 0;
    m_pause.stop();
    m_watch.start();
    m_file = std::make_unique<QSaveFile>(m_path);
    m_file->open(QFile::WriteOnly); // a failure shows at the end
    m_reply = m_network.get(QNetworkRequest(m_address));
    connect(m_reply, &QNetworkReply::readyRead, this, &Download::store);
    connect(m_reply, &QNetworkReply::downloadProgress, this, &Download::progress);
    connect(m_reply, &QNetworkReply::finished, this, &Download::finished);
}

void Download::store() {
    const QByteArray bytes = m_reply->readAll();
    m_received += bytes.size();
    m_file->write(bytes);
}

void Download::watch() {
    const bool hasStalled = m_received == std::exchange(m_receivedBefore, m_received);
    if (hasStalled && m_received > 0)
        repeat("It has stopped coming");
    else if (hasStalled && ++m_silence == LONGEST_SILENCE)
        fail("The server does not answer");
}

void Download::finished() {
    const int answer = m_reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (m_reply->error() != QNetworkReply::NoError)
        return answer >= 400 ? fail(m_reply->errorString()) : repeat(m_reply->errorString());
    store();
    if (!m_file->commit())
        return fail(m_file->errorString());
    drop();
    emit loaded();
    deleteLater();
}

void Download::repeat(const QString &reason) {
    if (m_loads == MAX_LOAD_COUNTS)
        return fail(reason);
    log.info("Load it again: {0}", reason);
    drop();
    m_pause.start();
}

void Download::fail(const QString &reason) {
    log.error("Can't load {0}: {1}", m_address.toString(), reason);
    drop();
    emit failed();
    deleteLater();
}

void Download::drop() {
    m_watch.stop();
    m_pause.stop();
    if (!m_reply)
        return;
    m_reply->disconnect(this);
    m_reply->abort();
    m_reply->deleteLater();
    m_reply = nullptr;
}

} // namespace palvant::resources
