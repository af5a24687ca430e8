#include "modules/resources/Download.h"

#include "lib/log/LogUtil.h"

namespace palvant::resources {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.files.Download");

constexpr int MAX_LOAD_COUNTS = 5;
constexpr double WATCH = 5000;
constexpr int LONGEST_SILENCE = 6; // checks by watch(), before the first byte has come
constexpr double PAUSE = 500;

} // namespace

Download::Download(QNetworkAccessManager &network, const QUrl &address, const Place &place, QObject *parent)
    : QObject(parent), m_network(network), m_address(address), m_place(place), m_watch(WATCH),
      m_pause(PAUSE) {
    connect(&m_watch, &Timer::ticked, this, &Download::watch);
    connect(&m_pause, &Timer::ticked, this, &Download::begin);
    begin();
}

void Download::begin() {
    log.info("Load document with source {0}", m_address.toString());
    m_path = m_place(m_loads++);
    m_received = m_receivedBefore = m_silence = 0;
    m_pause.stop();
    m_watch.start();
    m_load = new FileDownload(m_network, m_address, m_path);
    connect(m_load, &FileDownload::progress, this, [this](qint64 received, qint64 total) {
        m_received = received;
        emit progress(received, total);
    });
    connect(m_load, &FileDownload::finished, this, &Download::finished);
}

void Download::watch() {
    if (m_load->isReceived())
        return;
    const bool hasStalled = m_received == std::exchange(m_receivedBefore, m_received);
    if (hasStalled && m_received > 0)
        repeat("It has stopped coming");
    else if (hasStalled && ++m_silence == LONGEST_SILENCE)
        end("The server does not answer");
}

// Doesn't try again if the server has refused: it would refuse again.
void Download::finished(const QString &error) {
    if (!error.isEmpty() && m_load->status() < 400)
        repeat(error);
    else
        end(error);
}

void Download::repeat(const QString &reason) {
    if (m_loads == MAX_LOAD_COUNTS)
        return end(reason);
    log.info("Load it again: {0}", reason);
    drop();
    m_pause.start();
}

void Download::end(const QString &error) {
    drop();
    if (error.isEmpty()) {
        emit loaded(m_path);
    } else {
        log.error("Can't load {0}: {1}", m_address.toString(), error);
        emit failed();
    }
    deleteLater();
}

void Download::drop() {
    m_watch.stop();
    m_pause.stop();
    if (m_load)
        m_load->cancel();
    m_load = nullptr;
}

} // namespace palvant::resources
