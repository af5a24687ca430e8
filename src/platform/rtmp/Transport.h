#pragma once

#include <QObject>

#include <chrono>

namespace palvant::rtmp {

// Carries bytes to the other end and back. Many small writes go out together.
class Transport : public QObject {
    Q_OBJECT
public:
    // For how long the other end may accept, take or answer nothing at all before it counts as lost.
    static inline std::chrono::milliseconds patience{30'000};

    // The way to an address. One that makes no sense leads nowhere: it has ended from the start.
    static Transport *to(const QString &url);

    virtual void write(const QByteArray &bytes) = 0; // may begin before the other end is reached
    virtual QByteArray read() = 0;                   // some of what has come; empty: no more for now
    virtual qsizetype unsent() const = 0;            // bytes that the network has not taken yet
    virtual bool isFree() = 0; // what is written next wouldn't wait; or else freed() tells when to ask again
    virtual bool hasEnded() const = 0;
    virtual QString reason() const = 0; // why it has ended
    // Sends what still waits, then ends and deletes itself.
    virtual void leave() = 0;

signals:
    void changed(); // bytes have come, or it has ended
    void freed();

protected:
    void linger(); // lives on for a little while after it was left
};

} // namespace palvant::rtmp
