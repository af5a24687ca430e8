#include "platform/media/PdfPages.h"

#include <QCoreApplication>
#include <QProcess>

#include <sys/mman.h>

namespace palvant::media {

static constexpr QSizeF sizeWithoutOne{800, 600};
static constexpr int longestHead = 1024; // "%PDF" stands within the first so many bytes
static constexpr qint64 mostPages = 100'000;
static constexpr int glance = 10; // milliseconds

static bool isPdf(const QString &path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) && file.read(longestHead).contains("%PDF");
}

// Starts the program for PDF, and opens its answer. The answer is a file: with a pipe, which holds 64 kB, the
// two programs would wait for each other more than a hundred times for each page. It is in the memory, since
// the disk may be full.
static bool ask(const QStringList &question, QFile &answer, const Pages::Wanted &isWanted) {
    const int file = memfd_create("answer", MFD_CLOEXEC);
    if (!answer.open(file, QFile::ReadOnly, QFile::AutoCloseHandle))
        return false;
    QProcess program;
    program.setStandardOutputFile(QString("/proc/self/fd/%1").arg(file));
    program.setStandardErrorFile(QProcess::nullDevice());
    program.start(QCoreApplication::applicationDirPath() + "/../lib/palvant/palvant-pdf", question);
    while (program.state() != QProcess::NotRunning && isWanted())
        program.waitForFinished(glance);
    program.kill();
    program.waitForFinished();
    return program.exitStatus() == QProcess::NormalExit;
}

std::shared_ptr<const Pages> PdfPages::open(const QString &path, const Wanted &isWanted) {
    QFile answer;
    if (!isPdf(path) || !ask({path}, answer, isWanted))
        return nullptr;
    const auto pages = std::make_shared<PdfPages>();
    pages->m_path = path;
    for (QSizeF size; pages->count() < mostPages &&
                      answer.read(reinterpret_cast<char *>(&size), sizeof size) == sizeof size;)
        pages->m_sizes.append(size.isEmpty() ? sizeWithoutOne : size);
    return pages->count() > 0 ? pages : nullptr;
}

QImage PdfPages::paint(int page, QSize whole, const QRect &part, const Wanted &isWanted) const {
    QStringList question{m_path};
    for (const int number :
         {page, whole.width(), whole.height(), part.x(), part.y(), part.width(), part.height()})
        question << QString::number(number);
    QFile answer;
    QImage picture(part.size(), QImage::Format_RGB32);
    const qint64 length = picture.sizeInBytes();
    const bool isPainted = ask(question, answer, isWanted) && answer.size() == length &&
                           answer.read(reinterpret_cast<char *>(picture.bits()), length) == length;
    return isPainted ? picture : QImage();
}

} // namespace palvant::media
