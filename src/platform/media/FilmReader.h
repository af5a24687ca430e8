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
    // The end of the pictures: the decoder gives what it still holds.
    static inline const QByteArray kLastPicture{"\x2f\x02\0\0\0", 5};

    struct Message {
        double time; // in the film, when it has to be decoded
        bool isVideo;
        QByteArray body;
    };
    struct State {
        bool isOpen = false;
        bool hasFailed = false;
        bool hasPictures = false;
        double duration = 0; // 0 where it is not known
        double reached = 0;  // up to here it has been read
        bool isComplete = false;
    };

    // `changed` runs in the thread of the reader, when its state has changed or a message has come. It must
    // not call the reader.
    FilmReader(std::unique_ptr<FilmBytes> bytes, std::function<void()> changed);
    ~FilmReader();

    State state() const;

    // What comes next begins with the whole picture before that place.
    void seek(double place);

    // The next message that is due until then. After a seek, nothing comes until everything is read that the
    // picture at the new place needs.
    std::optional<Message> take(double until);
    std::optional<double> next() const; // when the next one is due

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

    mutable std::mutex m_mutex; // of what follows
    std::condition_variable m_wake;
    State m_state;
    std::array<std::optional<double>, 2> m_reached; // by each track that there is
    std::deque<Message> m_messages;                 // by time
    qsizetype m_size = 0;                           // of these, in bytes
    double m_place = 0;
    double m_early = 0; // how much before that place it begins
    bool m_isSought = false;
    bool m_ends = false;

    std::thread m_thread;
};

} // namespace palvant::media
