#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <vector>

struct pa_context;
struct pa_stream;
struct pa_threaded_mainloop;

namespace palvant::media {

// A connection to the computer's sound server. When the server goes, it is lost for good: whoever needs the
// server makes another one. The server's answers come in a thread of their own.
//
// Cameras are reached through Qt Multimedia, but sound isn't. Qt's own connection hangs or ends the program
// when the sound server restarts. Nor does Qt say when a sample will be heard, and pictures are shown by that
// time.
class SoundServer {
public:
    struct Microphone {
        QByteArray id;
        QString name;
        bool isDefault;
    };
    using Microphones = std::vector<Microphone>;
    using Watcher = std::function<void(const std::optional<Microphones> &microphones)>;

    // Begins to connect. Where no server runs, it can start one. The watcher gets the microphones at first
    // and after each change, and nothing when the server is lost. It is called in the server's thread.
    explicit SoundServer(bool starts = true, Watcher watcher = {});
    ~SoundServer();
    Q_DISABLE_COPY_MOVE(SoundServer)

    // While it is locked, answers wait.
    void lock();
    void unlock();
    // Lets answers in until it is done. It gives up, and returns false, when the server is lost or doesn't
    // answer, and when the thread that waits is asked to end.
    bool wait(const std::function<bool()> &isDone);
    bool hasMicrophone(const QByteArray &id);
    pa_context *context() const { return m_context; }

private:
    void follow();
    void findMicrophones();

    pa_threaded_mainloop *const m_loop;
    pa_context *const m_context;
    Watcher m_watcher;
    QByteArray m_default;      // the id of the default microphone
    Microphones m_microphones; // that the server has told so far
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

// Records one channel. What it gets is told in a thread of its own.
class SoundInput final : public SoundStream {
public:
    using Recorded = std::function<void(const std::vector<qint16> &samples)>;

    SoundInput(const QByteArray &device, int rate, int buffer, Recorded recorded);
    ~SoundInput();

private:
    void read();

    const Recorded m_recorded;
};

} // namespace palvant::media
