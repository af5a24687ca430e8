#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <vector>

struct pa_context;
struct pa_stream;
struct pa_threaded_mainloop;

namespace palvant::media {

// A connection to the computer's sound server. When the server ends, the connection is lost for good, and
// another one has to be made. The answers of the server come in a thread of their own.
//
// Qt Multimedia isn't used: its connection hangs or ends the program when the sound server restarts. Qt also
// doesn't say when a sample will be heard, but pictures have to be shown at that time.
class SoundServer {
public:
    struct Microphone {
        QByteArray id;
        QString name;
        bool isDefault;
    };
    using Microphones = std::vector<Microphone>;
    using Watcher = std::function<void(const std::optional<Microphones> &microphones)>;

    // Begins to connect. With `starts`, a server is started if none runs. The watcher gets the list of
    // microphones at first and after each change, and no list when the server is lost. It is called in the
    // thread of the answers.
    explicit SoundServer(bool starts = true, Watcher watcher = {});
    ~SoundServer();
    Q_DISABLE_COPY_MOVE(SoundServer)

    // While the connection is locked, answers wait.
    void lock();
    void unlock();
    // Lets answers in until isDone() returns true. Returns false if the server is lost or doesn't answer, or
    // if the waiting thread is asked to end.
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
    Microphones m_microphones; // those that the server has named so far
};

// Sound on its way to a device or from one, as samples of 16 bits.
class SoundStream {
public:
    // False for good if the device couldn't be opened, or if the device or the server has gone.
    bool isOpen();

protected:
    enum Direction { Plays, Records };

    // If no device is named, the one is used that is chosen in the settings of the computer.
    SoundStream(Direction direction, const QByteArray &device, int rate, int channels, int buffer);
    ~SoundStream();
    Q_DISABLE_COPY_MOVE(SoundStream)

    SoundServer m_server;
    pa_stream *m_stream = nullptr;
};

class SoundOutput final : public SoundStream {
public:
    SoundOutput(int rate, int channels, int buffer); // the buffer is in milliseconds
    ~SoundOutput();

    int room();     // how many samples it takes now, all channels together
    double delay(); // milliseconds until a sample that is written now is heard
    void write(const std::vector<qint16> &samples);

    bool takeGap(); // whether the device has run out of samples since the last call
    void setBuffer(int buffer);

private:
    bool m_hasGap = false;
};

// Records one channel. The samples are handed over in the thread of the server's answers.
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
