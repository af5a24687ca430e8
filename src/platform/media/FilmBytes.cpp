#include "platform/media/FilmBytes.h"

#include "platform/device/AnswerLimit.h"
#include "platform/widgets/WebLink.h"

#include <QFile>
#include <QNetworkReply>

#include <condition_variable>
#include <mutex>

namespace palvant::media {

namespace {

class FileBytes final : public FilmBytes {
public:
    explicit FileBytes(const QString &path) : m_file(path) { (void)m_file.open(QFile::ReadOnly); }

    int read(qint64 position, uchar *to, int most) override {
        return m_file.seek(position) ? int(m_file.read(reinterpret_cast<char *>(to), most)) : -1;
    }
    qint64 size() override { return m_file.size(); }
    void cancel() override {}

private:
    QFile m_file;
};

// Loads a film from the web, one part after another, and from another place on after a seek. This object
// lives in the event thread, which sends the requests.
class WebBytes final : public QObject, public FilmBytes {
public:
    explicit WebBytes(const QUrl &address) : m_address(address) {}

    int read(qint64 position, uchar *to, int most) override {
        const std::lock_guard lock(m_mutex);
        if (m_size >= 0 && position >= m_size)
            return 0;
        if (!holds(position) && !fetch(position))
            return -1;
        const qint64 start = position - m_first;
        const int count = int(std::min<qint64>(most, m_part.size() - start));
        std::copy_n(m_part.constData() + start, count, to);
        return count;
    }

    qint64 size() override {
        const std::lock_guard lock(m_mutex);
        return m_size >= 0 || fetch(0) ? m_size : -1;
    }

    void cancel() override {
        const std::lock_guard lock(m_mutex);
        m_isCanceled = true;
        m_changed.notify_all();
    }

private:
    // How many bytes a part has. The first parts are small, so that the film starts soon.
    static constexpr int kLeast = 1 << 16;
    static constexpr int kMost = 1 << 20;
    static constexpr qint64 kLargestFile = 1 << 28; // if the server only gives the whole file
    static constexpr int kPatience = 30'000;        // milliseconds without a byte
    static constexpr int kTries = 5;

    bool holds(qint64 position) const { return position >= m_first && position < m_first + m_part.size(); }

    // Call this while the mutex is locked. It is unlocked only while this function waits.
    bool fetch(qint64 position) {
        const bool goesOn = position == m_first + m_part.size();
        m_length = goesOn && !m_part.isEmpty() ? std::min(m_length * 2, kMost) : kLeast;
        m_isRefused = false;
        for (int tries = 0; tries < kTries && !m_isCanceled && !m_isRefused; ++tries) {
            if (tries > 0)
                m_changed.wait_for(m_mutex, std::chrono::seconds(1), [this] { return m_isCanceled; });
            m_isWaiting = true;
            QMetaObject::invokeMethod(
                this, [this, position, length = m_length] { request(position, length); },
                Qt::QueuedConnection);
            m_changed.wait(m_mutex, [this] { return !m_isWaiting || m_isCanceled; });
            if (holds(position))
                return true;
        }
        return false;
    }

    void request(qint64 position, int length) {
        QNetworkRequest request(m_address);
        request.setTransferTimeout(kPatience);
        request.setRawHeader("Accept-Encoding", "identity"); // a part of a compressed file can't be read
        request.setRawHeader("Range",
                             QString("bytes=%1-%2").arg(position).arg(position + length - 1).toLatin1());
        QNetworkReply *reply = m_network.get(request);
        limitAnswer(reply, kLargestFile);
        connect(reply, &QNetworkReply::finished, this, [this, reply, position] {
            reply->deleteLater();
            take(*reply, position);
        });
    }

    void take(QNetworkReply &reply, qint64 position) {
        const std::lock_guard lock(m_mutex);
        m_isWaiting = false;
        m_changed.notify_all();
        const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
        m_isRefused = status == 403 || status == 404 || status == 410; // it is no use to ask again
        if (reply.error() != QNetworkReply::NoError)
            return;
        const bool isPart = status == 206;
        m_part = reply.readAll();
        m_first = isPart ? position : 0;
        const QByteArray range = reply.rawHeader("Content-Range"); // such as "bytes 0-9/100"
        m_size = isPart ? range.mid(range.lastIndexOf('/') + 1).toLongLong() : m_part.size();
    }

    const QUrl m_address;
    QNetworkAccessManager m_network;
    std::mutex m_mutex; // for all members below
    std::condition_variable_any m_changed;
    QByteArray m_part;
    qint64 m_first = 0; // where m_part begins in the film
    qint64 m_size = -1; // the size of the whole film; -1: not known yet
    int m_length = 0;   // so many bytes were asked for last
    bool m_isWaiting = false;
    bool m_isRefused = false;
    bool m_isCanceled = false;
};

} // namespace

std::unique_ptr<FilmBytes> FilmBytes::open(const QString &source) {
    if (isWebLink(QUrl(source)))
        return std::make_unique<WebBytes>(QUrl(source));
    return std::make_unique<FileBytes>(source);
}

} // namespace palvant::media
