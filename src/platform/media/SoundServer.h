#pragma once

#include <QString>

#include <functional>
#include <memory>
#include <vector>

struct pa_context;
struct pa_stream;
struct pa_threaded_mainloop;

namespace palvant::media {

// A connection to the computer's sound server. When the server goes, it is lost for good: whoever needs the
// server makes another one. The server's answers come in a thread of their own.
class SoundServer {
public:
    // Has connected when it returns, or is lost. Where no server runs, it can start one, which takes a
    // moment.
    explicit SoundServer(bool starts = true);
    ~SoundServer();
    Q_DISABLE_COPY_MOVE(SoundServer)

    bool isLost();

    struct Microphone {
        QByteArray id;
        QString name;
        bool isDefault;
    };
    std::vector<Microphone> microphones();
    void watch(std::function<void()> changed); // which is told in that thread, and of the loss, too

    // While it is locked, answers wait.
    void lock();
    void unlock();
    void wait(const std::function<bool()> &isDone); // lets answers in; ends, too, when the server is lost
    void wake();
    pa_context *context() const { return m_context; }

private:
    bool isThere() const;

    pa_threaded_mainloop *const m_loop;
    pa_context *const m_context;
    std::function<void()> m_changed;
};

// Sound on its way to a device or from one, as samples of 16 bits.
class SoundStream {
public:
    bool isOpen(); // closed for good when it can't be opened, and when the device or the server has gone

protected:
    enum Direction { Plays, Records };

    // Where none is named, it is the device that the participant has chosen for the whole computer.
    SoundStream(Direction direction, const QByteArray &device, int rate, int channels, int buffer);
    ~SoundStream();
    Q_DISABLE_COPY_MOVE(SoundStream)

    SoundServer m_server;
    pa_stream *m_stream = nullptr;
};

class SoundOutput final : public SoundStream {
public:
    SoundOutput(int rate, int channels, int buffer); // in milliseconds

    int room();     // the samples that it takes now, all channels together
    double delay(); // milliseconds until one that is written now is heard
    void write(const std::vector<qint16> &samples);
};

// Records one channel. What it gets is told in a thread of its own, and so is its end.
class SoundInput final : public SoundStream {
public:
    using Recorded = std::function<void(const std::vector<qint16> &samples)>; // none: it has ended

    SoundInput(const QByteArray &device, int rate, int buffer, Recorded recorded);
    ~SoundInput();

private:
    void read();

    const Recorded m_recorded;
};

} // namespace palvant::media
