#include "platform/media/SoundServer.h"

#include <pulse/pulseaudio.h>

#include <mutex>

namespace palvant::media {

// --- The server

SoundServer::SoundServer(bool starts)
    : m_loop(pa_threaded_mainloop_new()),
      m_context(pa_context_new(pa_threaded_mainloop_get_api(m_loop), "Palvant")) {
    const auto change = [](pa_context *, void *to) {
        auto &server = *static_cast<SoundServer *>(to);
        server.wake();
        if (server.m_changed && !server.isThere())
            server.m_changed();
    };
    pa_context_set_state_callback(m_context, change, this);
    pa_threaded_mainloop_start(m_loop);
    const std::lock_guard lock(*this);
    pa_context_connect(m_context, nullptr, starts ? PA_CONTEXT_NOFLAGS : PA_CONTEXT_NOAUTOSPAWN, nullptr);
    wait([this] { return pa_context_get_state(m_context) == PA_CONTEXT_READY; });
}

SoundServer::~SoundServer() {
    lock();
    m_changed = nullptr;
    pa_context_disconnect(m_context);
    pa_context_unref(m_context);
    unlock();
    pa_threaded_mainloop_stop(m_loop);
    pa_threaded_mainloop_free(m_loop);
}

void SoundServer::lock() {
    pa_threaded_mainloop_lock(m_loop);
}

void SoundServer::unlock() {
    pa_threaded_mainloop_unlock(m_loop);
}

void SoundServer::wait(const std::function<bool()> &isDone) {
    while (isThere() && !isDone())
        pa_threaded_mainloop_wait(m_loop);
}

void SoundServer::wake() {
    pa_threaded_mainloop_signal(m_loop, 0);
}

bool SoundServer::isThere() const {
    return PA_CONTEXT_IS_GOOD(pa_context_get_state(m_context));
}

bool SoundServer::isLost() {
    const std::lock_guard lock(*this);
    return !isThere();
}

void SoundServer::watch(std::function<void()> changed) {
    const std::lock_guard lock(*this);
    m_changed = std::move(changed);
    const auto tell = [](pa_context *, pa_subscription_event_type_t, uint32_t, void *server) {
        static_cast<SoundServer *>(server)->m_changed();
    };
    pa_context_set_subscribe_callback(m_context, tell, this);
    const auto what = pa_subscription_mask_t(PA_SUBSCRIPTION_MASK_SOURCE | PA_SUBSCRIPTION_MASK_SERVER);
    if (pa_operation *operation = pa_context_subscribe(m_context, what, nullptr, nullptr))
        pa_operation_unref(operation);
}

std::vector<SoundServer::Microphone> SoundServer::microphones() {
    struct Answer {
        SoundServer &server;
        QByteArray standard;
        std::vector<Microphone> microphones;
        bool isComplete = false;
    } answer{*this, {}, {}};
    const auto takeServer = [](pa_context *, const pa_server_info *info, void *to) {
        if (info)
            static_cast<Answer *>(to)->standard = info->default_source_name;
    };
    const auto takeSource = [](pa_context *, const pa_source_info *info, int isEnd, void *to) {
        auto &answer = *static_cast<Answer *>(to);
        if (isEnd) {
            answer.isComplete = true;
            answer.server.wake();
        } else if (info->monitor_of_sink == PA_INVALID_INDEX) { // the others give what is played
            answer.microphones.push_back(
                {info->name, QString::fromUtf8(info->description), answer.standard == info->name});
        }
    };
    const std::lock_guard lock(*this);
    for (pa_operation *operation : {pa_context_get_server_info(m_context, takeServer, &answer),
                                    pa_context_get_source_info_list(m_context, takeSource, &answer)}) {
        if (operation)
            pa_operation_unref(operation);
    }
    wait([&] { return answer.isComplete; });
    return answer.microphones;
}

// --- Streams

SoundStream::SoundStream(Direction direction, const QByteArray &device, int rate, int channels, int buffer) {
    const pa_sample_spec form{PA_SAMPLE_S16NE, uint32_t(rate), uint8_t(channels)};
    const std::lock_guard lock(m_server);
    m_stream = pa_stream_new(m_server.context(), "Palvant", &form, nullptr);
    if (!m_stream)
        return;
    const auto change = [](pa_stream *, void *server) { static_cast<SoundServer *>(server)->wake(); };
    pa_stream_set_state_callback(m_stream, change, &m_server);
    const auto size = uint32_t(pa_usec_to_bytes(buffer * PA_USEC_PER_MSEC, &form));
    constexpr auto kAny = uint32_t(-1);
    const pa_buffer_attr buffers{kAny, direction == Plays ? size : kAny, kAny, kAny, size};
    constexpr auto kFlags = pa_stream_flags(PA_STREAM_ADJUST_LATENCY | PA_STREAM_AUTO_TIMING_UPDATE |
                                            PA_STREAM_INTERPOLATE_TIMING);
    const char *name = device.isEmpty() ? nullptr : device.constData();
    if (direction == Plays)
        pa_stream_connect_playback(m_stream, name, &buffers, kFlags, nullptr, nullptr);
    else
        pa_stream_connect_record(m_stream, name, &buffers, kFlags);
    m_server.wait([this] { return pa_stream_get_state(m_stream) != PA_STREAM_CREATING; });
}

SoundStream::~SoundStream() {
    const std::lock_guard lock(m_server);
    if (!m_stream)
        return;
    pa_stream_disconnect(m_stream);
    pa_stream_unref(m_stream);
}

bool SoundStream::isOpen() {
    const std::lock_guard lock(m_server);
    return m_stream && pa_stream_get_state(m_stream) == PA_STREAM_READY;
}

SoundOutput::SoundOutput(int rate, int channels, int buffer)
    : SoundStream(Plays, {}, rate, channels, buffer) {
    const std::lock_guard lock(m_server);
    if (!isOpen())
        return;
    // From the first sample on, it has to be known when it is heard.
    const auto change = [](pa_stream *, void *server) { static_cast<SoundServer *>(server)->wake(); };
    pa_stream_set_latency_update_callback(m_stream, change, &m_server);
    m_server.wait([this] { return pa_stream_get_timing_info(m_stream) || !isOpen(); });
}

int SoundOutput::room() {
    const std::lock_guard lock(m_server);
    const std::size_t bytes = pa_stream_writable_size(m_stream);
    return bytes == std::size_t(-1) ? 0 : int(bytes / sizeof(qint16));
}

double SoundOutput::delay() {
    const std::lock_guard lock(m_server);
    pa_usec_t delay = 0;
    int isNegative = 0;
    const bool isKnown = pa_stream_get_latency(m_stream, &delay, &isNegative) == 0 && !isNegative;
    return isKnown ? delay / 1000. : 0;
}

void SoundOutput::write(const std::vector<qint16> &samples) {
    const std::lock_guard lock(m_server);
    pa_stream_write(m_stream, samples.data(), samples.size() * sizeof(qint16), nullptr, 0, PA_SEEK_RELATIVE);
}

SoundInput::SoundInput(const QByteArray &device, int rate, int buffer, Recorded recorded)
    : SoundStream(Records, device, rate, 1, buffer), m_recorded(std::move(recorded)) {
    const std::lock_guard lock(m_server);
    if (!isOpen())
        return;
    const auto take = [](pa_stream *, std::size_t, void *input) { static_cast<SoundInput *>(input)->read(); };
    pa_stream_set_read_callback(m_stream, take, this);
    const auto end = [](pa_stream *, void *input) { static_cast<SoundInput *>(input)->m_recorded({}); };
    pa_stream_set_state_callback(m_stream, end, this);
}

SoundInput::~SoundInput() {
    const std::lock_guard lock(m_server);
    if (!m_stream)
        return;
    pa_stream_set_read_callback(m_stream, nullptr, nullptr);
    pa_stream_set_state_callback(m_stream, nullptr, nullptr);
}

void SoundInput::read() {
    const void *bytes = nullptr;
    std::size_t size = 0;
    while (pa_stream_peek(m_stream, &bytes, &size) == 0 && size > 0) {
        std::vector<qint16> samples(size / sizeof(qint16)); // silent where some were lost
        if (bytes)
            std::copy_n(static_cast<const qint16 *>(bytes), samples.size(), samples.begin());
        pa_stream_drop(m_stream);
        m_recorded(samples);
    }
}

} // namespace palvant::media
