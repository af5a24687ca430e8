#include "platform/media/PictureTrack.h"

namespace palvant::media {

namespace {

constexpr double kAhead = 20;        // pictures are decoded so long before they are due
constexpr double kPainting = 12;     // until a picture is seen: mostly it waits for the screen to refresh
constexpr double kMostAhead = 5000;  // a later time can't be right, so the picture is shown at once
constexpr double kLongestWork = 200; // if decoding takes longer, a picture is shown meanwhile
constexpr std::size_t kMostBytes = 32 << 20;

} // namespace

void PictureTrack::add(const QByteArray &message, double moment) {
    const std::lock_guard lock(m_mutex);
    m_messages.push_back({message, moment});
    m_state.end = moment;
    m_state.bytes += message.size();
    if (const VideoCodec codec = VideoDecoder::codec(message); codec != VideoCodec::None)
        m_state.codec = codec;
    while (m_state.bytes > kMostBytes)
        removeFirst();
}

void PictureTrack::clear() {
    const std::lock_guard lock(m_mutex);
    m_messages.clear();
    m_state = {};
    m_isCleared = true;
}

bool PictureTrack::isCleared() const {
    const std::lock_guard lock(m_mutex);
    return m_isCleared;
}

void PictureTrack::removeFirst() {
    m_state.bytes -= m_messages.front().body.size();
    m_messages.pop_front();
}

double PictureTrack::due(double moment, double now) const {
    const std::optional<double> heard = m_timeline.time(moment, now);
    return !heard || *heard > now + kMostAhead ? now : *heard - kPainting;
}

// The next message to decode. If several are late, all before the latest key frame among them are dropped.
std::optional<PictureTrack::Message> PictureTrack::nextMessage(double now) {
    const std::lock_guard lock(m_mutex);
    if (m_isCleared)
        return {}; // the decoder still belongs to the stream before
    qsizetype skip = 0;
    for (std::size_t i = 0; i < m_messages.size() && due(m_messages[i].moment, now) <= now; ++i) {
        if (VideoDecoder::isSettings(m_messages[i].body))
            break;
        if (VideoDecoder::isKeyFrame(m_messages[i].body))
            skip = i;
    }
    m_state.dropped += skip;
    while (skip-- > 0)
        removeFirst();
    if (m_messages.empty() || due(m_messages.front().moment, now) > now + kAhead)
        return {};
    const Message message = m_messages.front();
    removeFirst();
    return message;
}

bool PictureTrack::decodeNext(double now) {
    const std::optional<Message> message = nextMessage(now);
    if (!message)
        return false;
    for (VideoDecoder::Picture &picture : m_decoder.decode(message->body, message->moment))
        m_pictures.push_back(std::move(picture));
    return true;
}

std::optional<Frame> PictureTrack::take(double now) {
    {
        const std::lock_guard lock(m_mutex);
        if (std::exchange(m_isCleared, false)) {
            m_decoder = {};
            m_pictures.clear();
        }
    }
    std::optional<Frame> frame;
    const double start = steadyTime();
    do {
        // Of several pictures that are due, only the latest is kept. A large one takes 12 MB.
        while (!m_pictures.empty() && due(m_pictures.front().time, now) <= now) {
            if (frame) {
                const std::lock_guard lock(m_mutex);
                ++m_state.dropped;
            }
            frame = m_pictures.front().frame;
            m_pictures.pop_front();
        }
        if (frame && steadyTime() > start + kLongestWork)
            break;
    } while (decodeNext(now));
    return frame;
}

std::optional<double> PictureTrack::next(double now) const {
    std::optional<double> next;
    if (!m_pictures.empty())
        next = due(m_pictures.front().time, now);
    const std::lock_guard lock(m_mutex);
    if (!m_messages.empty())
        next = std::min(next.value_or(now + kMostAhead), due(m_messages.front().moment, now) - kAhead);
    return next;
}

PictureTrack::State PictureTrack::state() const {
    const std::lock_guard lock(m_mutex);
    State state = m_state;
    if (!m_messages.empty())
        state.length = m_messages.back().moment - m_messages.front().moment;
    return state;
}

} // namespace palvant::media
