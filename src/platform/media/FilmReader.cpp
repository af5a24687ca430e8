#include "platform/media/FilmReader.h"

#include "platform/media/Av.h"

#include <QtEndian>

extern "C" {
#include <libavformat/avformat.h>
}

namespace palvant::media {

namespace {

constexpr double kAhead = 3000;
constexpr qsizetype kMostBytes = 32 << 20;
constexpr int kPause = 2000; // when bytes can't be loaded, the reader tries again after so long

// A film of a few hundred bytes can say that it has millions of samples, and FFmpeg makes a list of them for
// each track. So many bytes are enough for the sound of 16 hours. The limit holds for all that FFmpeg
// allocates at once.
constexpr std::size_t kLongestList = 64 << 20;
constexpr int kMostTracks = 32;
[[maybe_unused]] const bool isLimited = (av_max_alloc(kLongestList), true);

QByteArray number(quint32 value) {
    QByteArray bytes(4, 0);
    qToBigEndian(value, bytes.data());
    return bytes;
}

} // namespace

// Reads the container format of a film.
class FilmReader::Format {
public:
    explicit Format(FilmBytes &bytes) : m_bytes(bytes) {}

    bool open() {
        constexpr int kPart = 1 << 15;
        m_input.reset(avio_alloc_context(static_cast<uchar *>(av_malloc(kPart)), kPart, 0, this,
                                         &Format::read, nullptr, &Format::seek));
        AVFormatContext *context = avformat_alloc_context();
        context->pb = m_input.get();
        // A film is a single file. It must not make the program open other files.
        context->io_open = [](AVFormatContext *, AVIOContext **, const char *, int, AVDictionary **) {
            return AVERROR(EPERM);
        };
        context->format_whitelist = av_strdup("mov,mp4,m4a,3gp,3g2,mj2,matroska,webm,flv,mp3");
        // While it opens a film, FFmpeg also decodes the beginning. So the decoders are limited here, too.
        context->codec_whitelist =
            av_strdup("h264,hevc,mpeg4,vp8,vp9,av1,libdav1d,libaom-av1,flv,vp6f,flashsv,"
                      "aac,mp3,mp3float,opus,vorbis,speex,libspeex,nellymoser");
        context->max_analyze_duration = AV_TIME_BASE;
        context->max_streams = kMostTracks;
        if (avformat_open_input(&context, "", nullptr, nullptr) < 0) // a failure also frees the context
            return false;
        m_context.reset(context);
        if (avformat_find_stream_info(context, nullptr) < 0)
            return false;
        for (unsigned i = 0; i < context->nb_streams; ++i)
            context->streams[i]->discard = AVDISCARD_ALL;
        for (const auto &[track, type] :
             {std::pair(Sound, AVMEDIA_TYPE_AUDIO), {Pictures, AVMEDIA_TYPE_VIDEO}}) {
            const int index = av_find_best_stream(context, type, -1, -1, nullptr, 0);
            // A piece of music can have a picture of its cover. That is not a film.
            if (index < 0 || context->streams[index]->disposition & AV_DISPOSITION_ATTACHED_PIC)
                continue;
            streams[track] = context->streams[index];
            streams[track]->discard = AVDISCARD_DEFAULT;
        }
        m_start = context->start_time == AV_NOPTS_VALUE ? 0 : context->start_time;
        return streams[Sound] || streams[Pictures];
    }

    double duration() const {
        return m_context->duration > 0 ? m_context->duration * 1000. / AV_TIME_BASE : 0;
    }

    void seek(double place) {
        using Limits = std::numeric_limits<int64_t>;
        const int64_t time = m_start + int64_t(place * AV_TIME_BASE / 1000);
        // If nothing can be read from before that time, the film begins later.
        if (avformat_seek_file(m_context.get(), -1, Limits::min(), time, time, 0) < 0)
            avformat_seek_file(m_context.get(), -1, Limits::min(), time, Limits::max(), 0);
    }

    // The message with the settings of the codec, which the decoder needs before all others.
    Message settings(Track track, double time) const {
        const AVCodecParameters &codec = *streams[track]->codecpar;
        QByteArray body = track == Pictures ? QByteArray("\x1f\0\0\0\0", 5) : QByteArray("\xf0\0", 2);
        body += number(codec.codec_id);
        if (track == Sound)
            body += number(codec.sample_rate) + number(codec.ch_layout.nb_channels);
        body.append(reinterpret_cast<const char *>(codec.extradata), codec.extradata_size);
        return {time, track == Pictures, body};
    }

    // Reads the next message. There is none if the data belongs to another track. Returns FFmpeg's error if
    // nothing can be read any more.
    int read(std::optional<Message> &message) {
        message = {};
        const int error = av_read_frame(m_context.get(), m_packet.get());
        if (error < 0)
            return error;
        const AVPacket &packet = *m_packet;
        for (const Track track : {Sound, Pictures}) {
            if (streams[track] && streams[track]->index == packet.stream_index)
                message = take(track, packet);
        }
        av_packet_unref(m_packet.get());
        return 0;
    }

    std::array<AVStream *, 2> streams{};

private:
    struct Close {
        void operator()(AVFormatContext *context) const { avformat_close_input(&context); }
        void operator()(AVIOContext *input) const {
            av_freep(&input->buffer);
            avio_context_free(&input);
        }
    };

    Message take(Track track, const AVPacket &packet) {
        const double unit = av_q2d(streams[track]->time_base) * 1000;
        const int64_t decoded = packet.dts == AV_NOPTS_VALUE ? packet.pts : packet.dts;
        if (decoded != AV_NOPTS_VALUE)
            m_time = decoded * unit - m_start * 1000. / AV_TIME_BASE;
        QByteArray body("\xf0\x01", 2);
        if (track == Pictures) {
            const double wait = packet.pts == AV_NOPTS_VALUE ? 0 : (packet.pts - decoded) * unit;
            body = char(packet.flags & AV_PKT_FLAG_KEY ? 0x1f : 0x2f) + QByteArray(1, 1) +
                   number(quint32(std::lround(wait))).mid(1);
        }
        body.append(reinterpret_cast<const char *>(packet.data), packet.size);
        return {m_time, track == Pictures, body};
    }

    static int read(void *format, uint8_t *to, int most) {
        auto &self = *static_cast<Format *>(format);
        const int count = self.m_bytes.read(self.m_position, to, most);
        self.m_position += std::max(count, 0);
        return count > 0 ? count : count == 0 ? AVERROR_EOF : AVERROR(EIO);
    }

    static int64_t seek(void *format, int64_t offset, int whence) {
        auto &self = *static_cast<Format *>(format);
        if (whence & AVSEEK_SIZE)
            return self.m_bytes.size();
        const int64_t from = whence == SEEK_CUR   ? self.m_position
                             : whence == SEEK_END ? self.m_bytes.size()
                                                  : 0;
        return self.m_position = from + offset;
    }

    FilmBytes &m_bytes;
    int64_t m_position = 0;
    std::unique_ptr<AVIOContext, Close> m_input;
    std::unique_ptr<AVFormatContext, Close> m_context;
    Packet m_packet{av_packet_alloc()};
    int64_t m_start = 0; // the container's time at the film's beginning
    double m_time = 0;
};

FilmReader::FilmReader(std::unique_ptr<FilmBytes> bytes, std::function<void()> changed)
    : m_bytes(std::move(bytes)), m_changed(std::move(changed)), m_thread(&FilmReader::run, this) {}

FilmReader::~FilmReader() {
    {
        const std::lock_guard lock(m_mutex);
        m_ends = true;
    }
    m_bytes->cancel();
    m_wake.notify_one();
    m_thread.join();
}

FilmReader::State FilmReader::state() const {
    const std::lock_guard lock(m_mutex);
    return m_state;
}

void FilmReader::seek(double place) {
    const std::lock_guard lock(m_mutex);
    m_early = 0;
    begin(place);
    m_wake.notify_one();
}

void FilmReader::begin(double place) {
    m_place = place;
    m_isSought = true;
    m_state.isComplete = false;
    m_state.reached = place;
    m_messages.clear();
    m_size = 0;
}

std::optional<FilmReader::Message> FilmReader::take(double until) {
    const std::lock_guard lock(m_mutex);
    if (!isReady() || m_messages.empty() || m_messages.front().time > until)
        return {};
    Message message = std::move(m_messages.front());
    m_messages.pop_front();
    m_size -= message.body.size();
    m_wake.notify_one();
    return message;
}

std::optional<double> FilmReader::next() const {
    const std::lock_guard lock(m_mutex);
    return isReady() && !m_messages.empty() ? std::optional(m_messages.front().time) : std::nullopt;
}

bool FilmReader::isReady() const {
    return m_state.isOpen && !m_isSought &&
           (m_state.isComplete || m_size > kMostBytes || hasReached(m_place));
}

bool FilmReader::isFull() const {
    const double start = m_messages.empty() ? m_place : std::max(m_messages.front().time, m_place);
    return m_size > kMostBytes || hasReached(start + kAhead);
}

// Whether both tracks have been read up to this place. A track that has ended earlier doesn't count.
bool FilmReader::hasReached(double place) const {
    constexpr double kApart = 2000; // in the file, the tracks are never further apart
    double least = std::numeric_limits<double>::max(), most = std::numeric_limits<double>::lowest();
    for (const auto &reached : m_reached) {
        least = std::min(least, reached.value_or(least));
        most = std::max(most, reached.value_or(most));
    }
    return least >= place || most >= place + kApart;
}

void FilmReader::add(Message message) {
    m_size += message.body.size();
    const auto place = std::upper_bound(m_messages.begin(), m_messages.end(), message.time,
                                        [](double time, const Message &other) { return time < other.time; });
    m_messages.insert(place, std::move(message));
    m_changed();
}

void FilmReader::run() {
    Format format(*m_bytes);
    const bool isOpen = format.open();
    std::unique_lock lock(m_mutex);
    m_state.isOpen = isOpen;
    m_state.hasFailed = !isOpen;
    m_state.hasPictures = format.streams[Pictures];
    m_state.duration = isOpen ? format.duration() : 0;
    m_changed();
    bool begins = isOpen; // the settings of the codecs come next
    const auto isWoken = [this] { return m_isSought || m_ends; };
    while (isOpen && !m_ends) {
        if (std::exchange(m_isSought, false)) {
            const double place = std::max(m_place - m_early, 0.);
            lock.unlock();
            format.seek(place);
            lock.lock();
            begins = true;
            continue;
        }
        for (const Track track : {Sound, Pictures}) {
            if (!begins || !format.streams[track])
                continue;
            m_reached[track] = std::numeric_limits<double>::lowest();
            add(format.settings(track, *m_reached[track]));
        }
        begins = false;

        std::optional<Message> message;
        lock.unlock();
        const int error = format.read(message);
        lock.lock();
        if (isWoken())
            continue;
        if (message) {
            m_reached[message->isVideo] = message->time;
            m_state.reached = std::max(m_state.reached, message->time);
            add(std::move(*message));
            m_wake.wait(lock, [&] { return isWoken() || !isFull(); });
        } else if (error == AVERROR_EOF && format.streams[Pictures] && m_early < m_place &&
                   m_reached[Pictures] == std::numeric_limits<double>::lowest()) {
            m_early = 2 * m_early + 1000; // the last picture comes before that place: look earlier
            begin(m_place);
        } else if (error == AVERROR_EOF) {
            m_state.isComplete = true;
            if (m_state.duration == 0)
                m_state.duration = m_state.reached;
            if (format.streams[Pictures])
                add({m_state.reached, true, kLastPicture});
            m_changed();
            m_wake.wait(lock, isWoken);
        } else if (error < 0 && !m_wake.wait_for(lock, std::chrono::milliseconds(kPause), isWoken)) {
            begin(m_messages.empty() ? m_state.reached : m_messages.front().time);
        }
    }
}

} // namespace palvant::media
