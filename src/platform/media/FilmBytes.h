#pragma once

#include <QString>

#include <memory>

namespace palvant::media {

// The bytes of a film. One thread reads them, and waits while they are still on their way.
class FilmBytes {
public:
    // The source is a web address or the path of a file.
    static std::unique_ptr<FilmBytes> open(const QString &source);
    virtual ~FilmBytes() = default;

    // Returns how many bytes were read: 0 at the end of the film, and -1 if they can't be loaded.
    virtual int read(qint64 position, uchar *to, int most) = 0;
    virtual qint64 size() = 0;
    virtual void cancel() = 0; // ends the waiting; any thread may call it
};

} // namespace palvant::media
