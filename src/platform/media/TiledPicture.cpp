#include "platform/media/TiledPicture.h"

#include "platform/media/PictureReader.h"
#include "platform/media/Worker.h"
#include "platform/widgets/ForeignPicture.h"

#include <QPainter>

#include <deque>

namespace palvant::media {

static constexpr std::size_t kMany = 100; // if more parts wait, those that later parts cover are left out

class TiledPicture::Decoder {
public:
    explicit Decoder(TiledPicture *picture) : m_picture(picture) {}
    ~Decoder() {
        drop();
        m_worker.end();
    }

    void add(const QByteArray &file, const std::optional<QPoint> &at) {
        {
            const std::lock_guard lock(m_mutex);
            m_files.push_back({file, at, m_era, m_drops});
        }
        m_worker.wake();
    }
    void drop() {
        const std::lock_guard lock(m_mutex);
        m_files.clear();
        ++m_drops;
    }
    // Also drops pictures that are decoded already, and on their way to the event thread.
    void forget() {
        drop();
        ++m_era;
    }

private:
    struct File {
        QByteArray content;
        std::optional<QPoint> at;
        int era;
        int drops;
    };
    using Files = std::deque<File>;

    Files next() {
        const std::lock_guard lock(m_mutex);
        return std::exchange(m_files, {});
    }

    // Leaves out the parts that later parts cover. A replay that jumps far ahead brings hours of parts at
    // once.
    static Files thin(const Files &files) {
        Files seen;
        QRegion covered;
        for (auto file = files.crbegin(); file != files.crend(); ++file) {
            const QRect place(file->at.value_or(QPoint()), PictureReader(file->content).size());
            if (file->at && QRegion(place).subtracted(covered).isEmpty())
                continue;
            covered += place;
            seen.push_front(*file);
        }
        return seen;
    }

    std::optional<double> work() {
        for (Files files = next(); !files.empty(); files = next()) {
            if (files.size() > kMany)
                files = thin(files);
            for (const File &file : files) {
                if (file.drops == m_drops)
                    decode(file);
            }
        }
        return {};
    }

    void decode(const File &file) {
        const QImage image = readForeignPicture(file.content, LONGEST_SIDE);
        const auto show = [this, image = image.convertToFormat(QImage::Format_RGB32), at = file.at,
                           era = file.era] {
            if (era == m_era)
                m_picture->place(image, at);
        };
        QMetaObject::invokeMethod(m_picture, show, Qt::QueuedConnection);
    }

    TiledPicture *const m_picture;
    int m_era = 0; // only for the event thread
    std::mutex m_mutex;
    Files m_files;
    std::atomic<int> m_drops = 0; // files that came before the latest drop() are not needed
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

void TiledPicture::place(const QImage &image, const std::optional<QPoint> &at) {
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
