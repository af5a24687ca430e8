#include "platform/media/TiledPicture.h"

#include "platform/media/Worker.h"
#include "platform/widgets/ForeignPicture.h"

#include <QPainter>

#include <deque>

namespace palvant::media {

class TiledPicture::Decoder {
public:
    explicit Decoder(TiledPicture *picture) : m_picture(picture) {}

    void add(const QByteArray &file, const std::optional<QPoint> &at) {
        {
            const std::lock_guard lock(m_mutex);
            m_files.push_back({file, at, m_era});
        }
        m_worker.wake();
    }
    void drop() {
        const std::lock_guard lock(m_mutex);
        m_files.clear();
    }
    // Also what has been decoded and is on its way.
    void forget() {
        drop();
        ++m_era;
    }

private:
    struct File {
        QByteArray content;
        std::optional<QPoint> at;
        int era;
    };

    std::optional<File> next() {
        const std::lock_guard lock(m_mutex);
        if (m_files.empty())
            return {};
        File file = std::move(m_files.front());
        m_files.pop_front();
        return file;
    }

    std::optional<double> work() {
        while (const std::optional<File> file = next()) {
            const QImage image = readForeignPicture(file->content, LONGEST_SIDE);
            const auto show = [this, image = image.convertToFormat(QImage::Format_RGB32), at = file->at,
                               era = file->era] {
                if (era == m_era)
                    m_picture->take(image, at);
            };
            QMetaObject::invokeMethod(m_picture, show, Qt::QueuedConnection);
        }
        return {};
    }

    TiledPicture *const m_picture;
    int m_era = 0; // the event thread's
    std::mutex m_mutex;
    std::deque<File> m_files;
    Worker m_worker{[this] { return work(); }};
};

TiledPicture::TiledPicture() : m_decoder(std::make_unique<Decoder>(this)) {}

TiledPicture::~TiledPicture() = default;

void TiledPicture::setWhole(const QByteArray &file) {
    m_decoder->drop();
    m_decoder->add(file, {});
}

void TiledPicture::setPart(const QByteArray &file, const QPoint &at) {
    m_decoder->add(file, at);
}

void TiledPicture::clear() {
    m_decoder->forget();
    if (const QImage gone = std::exchange(m_image, {}); !gone.isNull())
        emit changed(gone.rect());
}

void TiledPicture::take(const QImage &image, const std::optional<QPoint> &at) {
    if (!at) {
        if (image.isNull()) {
            emit wholeFailed();
            return;
        }
        m_image = image;
        emit changed(m_image.rect());
    } else if (!m_image.isNull() && !image.isNull()) {
        QPainter painter(&m_image);
        painter.setCompositionMode(QPainter::CompositionMode_Source);
        painter.drawImage(*at, image);
        painter.end();
        emit changed(QRect(*at, image.size()) & m_image.rect());
    }
}

} // namespace palvant::media
