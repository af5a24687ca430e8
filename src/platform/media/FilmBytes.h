#pragma once

#include <QString>

#include <memory>

namespace palvant::media {

// The bytes of a film. One thread reads them, and waits for what is still on its way.
class FilmBytes {
public:
    static std::unique_ptr<FilmBytes>
    open(const QString &source); // a web address, or else the path of a file
    virtual ~FilmBytes() = default;

    // Gives how many there were: 0 at the end, and -1 when they can't be had.
    virtual int read(qint64 position, uchar *to, int most) = 0;
    virtual qint64 size() = 0;
    virtual void cancel() = 0; // from any thread: there is nothing to wait for any more
};

} // namespace palvant::media
