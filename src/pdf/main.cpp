#include <QCoreApplication>
#include <QImage>
#include <poppler-qt6.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#ifdef Q_OS_UNIX
#include <sys/resource.h>
#endif

// Reads a PDF for the client. It is only painted: scripts, links and forms in it do nothing.
//
//     palvant-pdf FILE
//         writes the width and the height of each page
//     palvant-pdf FILE PAGE WIDTH HEIGHT LEFT TOP WIDTH HEIGHT
//         writes the pixels of a part of the page, where the whole page has the first size
//
// A file of a few kilobytes can keep the library for PDF busy for good, and take more and more memory. So
// this is a program of its own, which the client can stop.

// Large enough for a scanned A3 page with 600 dots per inch.
static constexpr int mostMemory = 1 << 30;
// Seconds of computing. A computer that is busy with other things may take much longer.
static constexpr int mostTime = 30;

static void limitItself() {
#ifdef Q_OS_UNIX
    const rlimit memory{mostMemory, mostMemory}, time{mostTime, mostTime}, nothing{0, 0};
    setrlimit(RLIMIT_DATA, &memory);
    setrlimit(RLIMIT_CPU, &time);
    setrlimit(RLIMIT_CORE, &nothing);
#endif
}

// The client never writes anything, so the input ends when the client does.
static void endWithClient() {
    std::thread([] {
        std::getchar();
        std::_Exit(EXIT_FAILURE);
    }).detach();
}

static void write(const void *answer, qsizetype length) {
    std::fwrite(answer, 1, std::size_t(length), stdout);
}

static void writeSizes(const Poppler::Document &document) {
    for (int number = 0; number < document.numPages(); ++number) {
        const auto page = document.page(number);
        const QSizeF size = page ? page->pageSizeF() : QSizeF();
        write(&size, sizeof size);
    }
}

static void writePart(const Poppler::Document &document, int number, QSize whole, const QRect &part) {
    const auto page = document.page(number);
    if (!page)
        return;
    const QSizeF size = page->pageSizeF();
    constexpr double dots = 72; // per inch, in the sizes of a PDF
    const QImage picture =
        page->renderToImage(dots * whole.width() / size.width(), dots * whole.height() / size.height(),
                            part.x(), part.y(), part.width(), part.height());
    write(picture.constBits(), picture.sizeInBytes());
}

// It ends with _Exit: nothing needs to be tidied up, and a newer C library would first wait for the input.
int main(int argc, char **argv) {
    limitItself();
    endWithClient();
    const QCoreApplication program(argc, argv);
    const QStringList arguments = program.arguments();
    const auto number = [&](int place) { return arguments.value(place).toInt(); };
    const auto document = Poppler::Document::load(arguments.value(1));
    if (!document || document->isLocked())
        std::_Exit(EXIT_FAILURE);
    document->setRenderHint(Poppler::Document::Antialiasing);
    document->setRenderHint(Poppler::Document::TextAntialiasing);
    if (arguments.size() > 2)
        writePart(*document, number(2), {number(3), number(4)}, {number(5), number(6), number(7), number(8)});
    else
        writeSizes(*document);
    std::fflush(stdout);
    std::_Exit(EXIT_SUCCESS);
}
