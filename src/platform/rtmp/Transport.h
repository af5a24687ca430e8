#pragma once

#include <QObject>

#include <chrono>

namespace palvant::rtmp {

// Carries bytes to the other end and back. Many small writes go out together.
class Transport : public QObject {
    Q_OBJECT
public:
    // If the other end doesn't accept, take or answer anything for so long, it counts as lost.
    static inline std::chrono::milliseconds patience{30'000};

    // Connects to an address. If the address makes no sense, the transport has ended from the start.
    static Transport *to(const QString &url);

    virtual void write(const QByteArray &bytes) = 0; // can be called before the other end is reached
    virtual QByteArray read() = 0;                   // some of what has come; empty: no more for now
    virtual qsizetype unsent() const = 0;            // bytes that the network has not taken yet
    // Whether the next bytes would go out at once. If not, freed() tells when to ask again.
    virtual bool isFree() = 0;
    virtual bool hasEnded() const = 0;
    virtual QString reason() const = 0; // why it has ended
    // Sends what still waits, then ends and deletes itself.
    virtual void leave() = 0;

signals:
    void changed(); // bytes have come, or it has ended
    void freed();

protected:
    void linger(); // keeps the transport for a little while after leave()
};

} // namespace palvant::rtmp
