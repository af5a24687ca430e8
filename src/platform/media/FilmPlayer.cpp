#include "platform/media/FilmPlayer.h"

#include "platform/media/FilmReader.h"
#include "platform/media/Output.h"

namespace palvant::media {

// All in milliseconds.
static constexpr double kAhead = 100;     // a sound is handed over so long before it is heard
static constexpr double kFarLate = 5000;  // a reader that is later than this jumps to what is due now
static constexpr double kMostSleep = 100; // between two deliveries while the film plays

// Hands over the film's messages when they are due, as if they came from the network.
class FilmPlayer::Delivery {
public:
    Delivery(FilmPlayer *player, Output &output, const QString &source)
        : m_player(player), m_output(output), m_reader(FilmBytes::open(source), [this] { m_worker.wake(); }) {
    }
    ~Delivery() { m_worker.end(); }

    void play(bool plays) {
        const std::lock_guard lock(m_mutex);
        if (m_plays == plays)
            return;
        m_place = placeNow();
        m_since = steadyTime();
        m_plays = plays;
        if (plays && m_isStill) // after a still picture, the decoder has to begin anew
            begin();
        m_starts = plays;
        m_worker.wake();
    }

    void seek(double place) {
        const std::lock_guard lock(m_mutex);
        m_place = place;
        m_since = steadyTime();
        begin();
    }

    bool plays() const { return m_plays; }
    double duration() const { return m_reader.state().duration; }
    double place() const {
        const std::lock_guard lock(m_mutex);
        return placeNow();
    }

private:
    double placeNow() const {
        const double place = m_place + (m_plays ? steadyTime() - m_since : 0);
        const double end = duration();
        return end > 0 ? std::min(place, end) : place;
    }

    void begin() {
        m_reader.seek(placeNow());
        m_isStill = !m_plays;
        m_isSought = true;
        m_worker.wake();
    }

    std::optional<double> work() {
        // A seek has to wait until this is done: old messages must not mix with those of the new place.
        const std::lock_guard lock(m_mutex);
        const FilmReader::State state = m_reader.state();
        if (!m_isKnown && (state.isOpen || state.hasFailed)) {
            m_isKnown = true;
            QMetaObject::invokeMethod(m_player, state.isOpen ? &FilmPlayer::opened : &FilmPlayer::failed,
                                      Qt::QueuedConnection);
        }
        const double place = placeNow();
        if (m_plays && state.isOpen && !state.isComplete && place > state.reached + kFarLate)
            begin();
        const bool isSought = std::exchange(m_isSought, false);
        const bool starts = std::exchange(m_starts, false);
        if (isSought)
            m_output.clear();
        else if (starts)
            m_output.sound.clear();
        if (isSought || starts)
            m_heard = place + kAhead;
        m_isShown &= !isSought;
        if (m_plays)
            return deliver(place, kAhead);
        if (!m_isStill)
            deliver(place, 0); // the film may have been behind when it was paused
        else if (!m_isShown && state.hasPictures)
            showStill(place);
        return {};
    }

    std::optional<double> deliver(double place, double ahead) {
        const double now = steadyTime();
        if (!m_output.timeline.time(place, now))
            m_output.timeline.set(place, now); // until there is sound, which sets the time exactly
        bool hasPictures = false;
        while (const auto message = m_reader.take(place + ahead)) {
            if (message->isVideo) {
                m_output.pictures.add(message->body, message->time);
                hasPictures = true;
                continue;
            }
            if (message->time < place && !AudioDecoder::isSettings(message->body))
                m_heard = std::max(m_heard, place + kAhead); // this sound has come too late
            if (message->time >= m_heard || AudioDecoder::isSettings(message->body))
                m_output.addSound(message->body, message->time);
        }
        if (hasPictures)
            m_output.wake();
        const std::optional<double> next = m_reader.next();
        if (!next && m_reader.state().isComplete)
            return {};
        return now + std::clamp(next.value_or(place + kAhead + kMostSleep) - kAhead - place, 1., kMostSleep);
    }

    // Shows the picture at that place, or else the first picture after it.
    void showStill(double place) {
        bool isFound = false;
        for (auto next = m_reader.next(); next && (!isFound || *next <= place); next = m_reader.next()) {
            const auto message = m_reader.take(*next);
            if (!message || !message->isVideo)
                continue;
            m_output.pictures.add(message->body, message->time);
            isFound |= !VideoDecoder::isSettings(message->body);
        }
        if (!isFound)
            return;
        m_isShown = true;
        m_output.pictures.add(FilmReader::kLastPicture, place);
        m_output.wake();
    }

    FilmPlayer *const m_player;
    Output &m_output;

    mutable std::mutex m_mutex; // for the members up to m_starts
    double m_place = 0;
    double m_since = 0; // when the film was at m_place
    std::atomic<bool> m_plays = false;
    std::atomic<bool> m_isStill = true; // a single picture is shown, and the film doesn't run
    bool m_isSought = false;
    bool m_starts = false;

    // Only for the thread of the worker.
    bool m_isKnown = false;
    bool m_isShown = false; // the still picture was handed over
    double m_heard = 0;     // sound before this place is left out

    Worker m_worker{[this] { return work(); }};
    FilmReader m_reader;
};

FilmPlayer::FilmPlayer(QObject *parent) : Playback(parent) {}

FilmPlayer::~FilmPlayer() = default;

void FilmPlayer::open(const QString &source) {
    m_delivery = nullptr;
    clear();
    if (!source.isEmpty())
        m_delivery = std::make_unique<Delivery>(this, *m_output, source);
}

void FilmPlayer::play() {
    if (m_delivery)
        m_delivery->play(true);
}

void FilmPlayer::pause() {
    if (m_delivery)
        m_delivery->play(false);
}

void FilmPlayer::seek(double seconds) {
    if (m_delivery && std::isfinite(seconds))
        m_delivery->seek(std::max(seconds, 0.) * 1000);
}

bool FilmPlayer::isPlaying() const {
    return m_delivery && m_delivery->plays();
}

double FilmPlayer::time() const {
    return m_delivery ? m_delivery->place() / 1000 : 0;
}

double FilmPlayer::duration() const {
    return m_delivery ? m_delivery->duration() / 1000 : 0;
}

} // namespace palvant::media
