#include "platform/device/Unzipper.h"

#include <QDir>
#include <QStorageInfo>

#include <archive.h>
#include <archive_entry.h>

namespace palvant {

static constexpr qint64 kLeftFree = 512 << 20; // other programs need room on the disk, too
static constexpr qsizetype kPart = 1 << 20;

// An open archive. next() goes to its first entry, and then to the following ones.
class Unzipper::Archive {
public:
    // Reads the list of entries, which stands at the end of the archive. So an archive of which the end is
    // missing can't be opened.
    explicit Archive(const QString &path) {
        archive_read_support_format_zip_seekable(m_archive.get());
        m_isOpen = archive_read_open_filename(m_archive.get(), QFile::encodeName(path), kPart) == ARCHIVE_OK;
    }

    bool isOpen() const { return m_isOpen; }
    // The next entry, or a null pointer at the end. If the rest can't be read, it is a null pointer, too, and
    // isOpen() is false.
    archive_entry *next() {
        archive_entry *entry = nullptr;
        const int result = archive_read_next_header(m_archive.get(), &entry);
        m_isOpen = result == ARCHIVE_OK || result == ARCHIVE_WARN || result == ARCHIVE_EOF;
        return m_isOpen && result != ARCHIVE_EOF ? entry : nullptr;
    }
    // Reads the next bytes of the entry, and returns how many there were: 0 at its end, less than 0 if it is
    // damaged.
    qint64 read(QByteArray &part) { return archive_read_data(m_archive.get(), part.data(), part.size()); }
    QString error() const { return QString::fromLocal8Bit(archive_error_string(m_archive.get())); }

private:
    struct Close {
        void operator()(archive *one) const { archive_read_free(one); }
    };

    const std::unique_ptr<archive, Close> m_archive{archive_read_new()};
    bool m_isOpen;
};

// Older archives don't say in which code page their names are written. Then each byte becomes one letter, so
// that different names stay different and file extensions stay right.
static QString nameOf(archive_entry *entry) {
    const char *const name = archive_entry_pathname_utf8(entry);
    return name ? QString::fromUtf8(name) : QString::fromLatin1(archive_entry_pathname(entry));
}

// The entry's path inside the folder. It is empty if the path leads out of the folder.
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
            if (written > total) // the archive has told wrong sizes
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
