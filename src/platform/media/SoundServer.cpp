#include "platform/media/SoundServer.h"

#include "platform/media/Av.h"

#include <QThread>

#include <pulse/pulseaudio.h>

#include <mutex>

namespace palvant::media {

namespace {

constexpr double kPatience = 5000; // the server has to answer within this time
constexpr int kPause = 5;          // between two looks at whether it has answered

constexpr auto kAny = uint32_t(-1);

pa_buffer_attr buffersFor(bool plays, int buffer, const pa_sample_spec &form) {
    const auto size = uint32_t(pa_usec_to_bytes(buffer * PA_USEC_PER_MSEC, &form));
    return {kAny, plays ? size : kAny, kAny, kAny, size};
}

} // namespace

// --- The server

SoundServer::SoundServer(bool starts, Watcher watcher)
    : m_loop(pa_threaded_mainloop_new()),
      m_context(pa_context_new(pa_threaded_mainloop_get_api(m_loop), "Palvant")),
      m_watcher(std::move(watcher)) {
    if (m_watcher) {
        const auto change = [](pa_context *, void *server) { static_cast<SoundServer *>(server)->follow(); };
        pa_context_set_state_callback(m_context, change, this);
    }
    pa_threaded_mainloop_start(m_loop);
    const std::lock_guard lock(*this);
    pa_context_connect(m_context, nullptr, starts ? PA_CONTEXT_NOFLAGS : PA_CONTEXT_NOAUTOSPAWN, nullptr);
}

SoundServer::~SoundServer() {
    lock();
    pa_context_set_state_callback(m_context, nullptr, nullptr);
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

bool SoundServer::wait(const std::function<bool()> &isDone) {
    const double end = steadyTime() + kPatience;
    while (!isDone()) {
        if (!PA_CONTEXT_IS_GOOD(pa_context_get_state(m_context)) || steadyTime() > end ||
            QThread::currentThread()->isInterruptionRequested())
            return false;
        unlock();
        QThread::msleep(kPause);
        lock();
    }
    return true;
}

bool SoundServer::hasMicrophone(const QByteArray &id) {
    bool isThere = false;
    const auto take = [](pa_context *, const pa_source_info *info, int, void *isThere) {
        if (info)
            *static_cast<bool *>(isThere) = true;
    };
    pa_operation *question = pa_context_get_source_info_by_name(m_context, id, take, &isThere);
    if (!question)
        return false;
    wait([=] { return pa_operation_get_state(question) != PA_OPERATION_RUNNING; });
    pa_operation_cancel(question);
    pa_operation_unref(question);
    return isThere;
}

void SoundServer::follow() {
    const pa_context_state_t state = pa_context_get_state(m_context);
    if (!PA_CONTEXT_IS_GOOD(state))
        return m_watcher({});
    if (state != PA_CONTEXT_READY)
        return;
    const auto change = [](pa_context *, pa_subscription_event_type_t, uint32_t, void *server) {
        static_cast<SoundServer *>(server)->findMicrophones();
    };
    pa_context_set_subscribe_callback(m_context, change, this);
    const auto what = pa_subscription_mask_t(PA_SUBSCRIPTION_MASK_SOURCE | PA_SUBSCRIPTION_MASK_SERVER);
    if (pa_operation *operation = pa_context_subscribe(m_context, what, nullptr, nullptr))
        pa_operation_unref(operation);
    findMicrophones();
}

void SoundServer::findMicrophones() {
    const auto takeServer = [](pa_context *, const pa_server_info *info, void *server) {
        if (info)
            static_cast<SoundServer *>(server)->m_default = info->default_source_name;
    };
    const auto takeSource = [](pa_context *, const pa_source_info *info, int isEnd, void *to) {
        auto &server = *static_cast<SoundServer *>(to);
        if (isEnd) {
            server.m_watcher(std::exchange(server.m_microphones, {}));
        } else if (info->monitor_of_sink == PA_INVALID_INDEX) { // other sources record what is played
            server.m_microphones.push_back(
                {info->name, QString::fromUtf8(info->description), server.m_default == info->name});
        }
    };
    for (pa_operation *operation : {pa_context_get_server_info(m_context, takeServer, this),
                                    pa_context_get_source_info_list(m_context, takeSource, this)}) {
        if (operation)
            pa_operation_unref(operation);
    }
}

// --- Streams

SoundStream::SoundStream(Direction direction, const QByteArray &device, int rate, int channels, int buffer) {
    const pa_sample_spec form{PA_SAMPLE_S16NE, uint32_t(rate), uint8_t(channels)};
    const std::lock_guard lock(m_server);
    if (!m_server.wait([this] { return pa_context_get_state(m_server.context()) == PA_CONTEXT_READY; }))
        return;
    // Some servers give another microphone in place of one that they haven't found yet.
    if (direction == Records && !device.isEmpty() && !m_server.hasMicrophone(device))
        return;
    // A wireless headset gives its microphone to calls only.
    const std::unique_ptr<pa_proplist, Release<pa_proplist_free>> about(pa_proplist_new());
    if (direction == Records)
        pa_proplist_sets(about.get(), PA_PROP_MEDIA_ROLE, "phone");
    m_stream = pa_stream_new_with_proplist(m_server.context(), "Palvant", &form, nullptr, about.get());
    if (!m_stream)
        return;
    const pa_buffer_attr buffers = buffersFor(direction == Plays, buffer, form);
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
    // Also for the first sample it has to be known when it will be heard.
    m_server.wait([this] { return pa_stream_get_timing_info(m_stream) || !isOpen(); });
    const auto note = [](pa_stream *, void *output) { static_cast<SoundOutput *>(output)->m_hasGap = true; };
    pa_stream_set_underflow_callback(m_stream, note, this);
}

SoundOutput::~SoundOutput() {
    const std::lock_guard lock(m_server);
    if (m_stream)
        pa_stream_set_underflow_callback(m_stream, nullptr, nullptr);
}

bool SoundOutput::takeGap() {
    const std::lock_guard lock(m_server);
    return std::exchange(m_hasGap, false);
}

void SoundOutput::setBuffer(int buffer) {
    const std::lock_guard lock(m_server);
    const pa_buffer_attr buffers = buffersFor(true, buffer, *pa_stream_get_sample_spec(m_stream));
    if (pa_operation *operation = pa_stream_set_buffer_attr(m_stream, &buffers, nullptr, nullptr))
        pa_operation_unref(operation);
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
}

SoundInput::~SoundInput() {
    const std::lock_guard lock(m_server);
    if (m_stream)
        pa_stream_set_read_callback(m_stream, nullptr, nullptr);
}

void SoundInput::read() {
    // When a microphone has gone, the server may record what the computer plays instead. This is dropped, so
    // that nobody hears themselves.
    const bool isEcho = QByteArrayView(pa_stream_get_device_name(m_stream)).endsWith(".monitor");
    const void *bytes = nullptr;
    std::size_t size = 0;
    while (pa_stream_peek(m_stream, &bytes, &size) == 0 && size > 0) {
        std::vector<qint16> samples(size / sizeof(qint16)); // silence if samples were lost
        if (bytes)
            std::copy_n(static_cast<const qint16 *>(bytes), samples.size(), samples.begin());
        pa_stream_drop(m_stream);
        if (!isEcho)
            m_recorded(samples);
    }
}

} // namespace palvant::media
