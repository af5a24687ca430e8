#pragma once

#include "platform/media/FilmBytes.h"

#include <QByteArray>

#include <array>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>

namespace palvant::media {

// Reads a film a few seconds ahead, in a thread of its own, and gives its sound and its pictures as the
// messages that a stream would carry. Times are in milliseconds.
class FilmReader {
public:
    // Tells the decoder that no more pictures follow, so that it gives the pictures that it still holds.
    static inline const QByteArray kLastPicture{"\x2f\x02\0\0\0", 5};

    struct Message {
        double time; // the place in the film at which it has to be decoded
        bool isVideo;
        QByteArray body;
    };
    struct State {
        bool isOpen = false;
        bool hasFailed = false;
        bool hasPictures = false;
        double duration = 0; // 0 while it is not known
        double reached = 0;  // the film has been read up to this place
        bool isComplete = false;
    };

    // `changed` runs in the thread of the reader, when its state has changed or a message has come. It must
    // not call the reader.
    FilmReader(std::unique_ptr<FilmBytes> bytes, std::function<void()> changed);
    ~FilmReader();

    State state() const;

    // The next messages begin with the last key frame before that place.
    void seek(double place);

    // Returns the next message if it is due by then. After a seek, nothing comes until everything has been
    // read that is needed for the picture at the new place.
    std::optional<Message> take(double until);
    std::optional<double> next() const; // when the next message is due

private:
    class Format;
    enum Track { Sound, Pictures };

    void run();
    void begin(double place);
    void add(Message message);
    bool hasReached(double place) const;
    bool isReady() const;
    bool isFull() const;

    const std::unique_ptr<FilmBytes> m_bytes;
    const std::function<void()> m_changed;

    mutable std::mutex m_mutex; // for all members below
    std::condition_variable m_wake;
    State m_state;
    std::array<std::optional<double>, 2> m_reached; // how far each track has been read; empty: no such track
    std::deque<Message> m_messages;                 // in the order of their times
    qsizetype m_size = 0;                           // of all these messages, in bytes
    double m_place = 0;
    double m_early = 0; // the reader begins so long before that place
    bool m_isSought = false;
    bool m_ends = false;

    std::thread m_thread;
};

} // namespace palvant::media
