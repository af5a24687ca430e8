#include "platform/device/Unzipper.h"

#include <QDir>
#include <QStorageInfo>

#include <archive.h>
#include <archive_entry.h>

namespace palvant {

static constexpr qint64 kLeftFree = 512 << 20; // for all else that uses the disk
static constexpr qsizetype kPart = 1 << 20;

// An open archive, from its first entry on.
class Unzipper::Archive {
public:
    // Entries are found by the list at the end of the archive alone: one that was cut off has none.
    explicit Archive(const QString &path) {
        archive_read_support_format_zip_seekable(m_archive.get());
        m_isOpen = archive_read_open_filename(m_archive.get(), QFile::encodeName(path), kPart) == ARCHIVE_OK;
    }

    bool isOpen() const { return m_isOpen; }
    // The next entry; none at the end and where the rest can't be read.
    archive_entry *next() {
        archive_entry *entry = nullptr;
        const int result = archive_read_next_header(m_archive.get(), &entry);
        m_isOpen = result == ARCHIVE_OK || result == ARCHIVE_WARN || result == ARCHIVE_EOF;
        return m_isOpen && result != ARCHIVE_EOF ? entry : nullptr;
    }
    // Of the entry: gives how many bytes there were, 0 at its end, and less when it is damaged.
    qint64 read(QByteArray &part) { return archive_read_data(m_archive.get(), part.data(), part.size()); }
    QString error() const { return QString::fromLocal8Bit(archive_error_string(m_archive.get())); }

private:
    struct Close {
        void operator()(archive *one) const { archive_read_free(one); }
    };

    const std::unique_ptr<archive, Close> m_archive{archive_read_new()};
    bool m_isOpen;
};

// Nothing says which code page an older archive has used. Each of its bytes becomes a letter then, so that
// all names differ and keep their ends.
static QString nameOf(archive_entry *entry) {
    const char *const name = archive_entry_pathname_utf8(entry);
    return name ? QString::fromUtf8(name) : QString::fromLatin1(archive_entry_pathname(entry));
}

// The entry's path within the folder; empty where it leads elsewhere.
static QString pathOf(const QString &name) {
    const QStringList parts = name.split('/');
    const bool leadsOut = name.startsWith('/') || name.contains('\\') || name.contains(':') ||
                          name.contains(QChar(0)) || parts.contains("..");
    return leadsOut ? QString() : QDir::cleanPath(name);
}

static bool isPlain(archive_entry *entry) {
    const auto type = archive_entry_filetype(entry);
    return (type == AE_IFREG || type == AE_IFDIR) && !archive_entry_hardlink(entry);
}

Unzipper::~Unzipper() {
    m_ends = true;
    if (m_thread.joinable())
        m_thread.join();
}

qint64 Unzipper::roomOnDisk(const QString &folder) {
    return QStorageInfo(folder).bytesAvailable() - kLeftFree;
}

void Unzipper::unzip(const QString &archive, const QString &folder) {
    Q_ASSERT(!m_thread.joinable());
    m_thread = std::thread(&Unzipper::run, this, archive, folder);
}

void Unzipper::run(const QString &path, const QString &folder) {
    qint64 total = 0;
    Archive list(path);
    while (archive_entry *entry = m_ends ? nullptr : list.next()) {
        const qint64 size = archive_entry_size(entry);
        total = size < 0 || total > INT64_MAX - size ? INT64_MAX : total + size;
    }
    if (!list.isOpen())
        return emit failed();
    if (total > room(folder))
        return emit tooLarge();

    QByteArray part(kPart, Qt::Uninitialized);
    QStringList files;
    qint64 written = 0;
    Archive archive(path);
    while (archive_entry *entry = m_ends ? nullptr : archive.next()) {
        const QString shown = nameOf(entry);
        const QString name = pathOf(shown);
        if (name.isEmpty() || !isPlain(entry)) {
            emit refused(shown, "It is no file of this folder");
            continue;
        }
        const QString target = folder + '/' + name;
        const bool isFolder = shown.endsWith('/');
        if (!QDir().mkpath(isFolder ? target : QFileInfo(target).path())) {
            emit refused(shown, "There is no folder for it");
            continue;
        }
        if (isFolder)
            continue;
        QFile file(target);
        if (!file.open(QFile::WriteOnly)) {
            emit refused(shown, file.errorString());
            continue;
        }
        qint64 count = 0;
        while ((count = archive.read(part)) > 0) {
            if (m_ends)
                return;
            written += count;
            if (written > total) // what it says of its sizes isn't true
                return emit failed();
            if (count > room(folder) || file.write(part.constData(), count) != count)
                return emit tooLarge();
            emit progress(double(written) / total);
        }
        if (!file.flush())
            return emit tooLarge();
        if (count < 0) {
            emit refused(shown, archive.error());
            file.remove();
            continue;
        }
        files += name;
    }
    emit finished(files);
}

} // namespace palvant
