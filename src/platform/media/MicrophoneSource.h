#pragma once

#include <QObject>

#include <memory>
#include <vector>

namespace palvant::media {

// Speech is recorded and encoded in this form: one channel of 16,000 samples a second, in pieces of 20 ms.
constexpr int kSpeechRate = 16000;
constexpr int kPiece = kSpeechRate / 50;

// A microphone that is open.
class MicrophoneSource : public QObject {
    Q_OBJECT

public:
    // Returns a null pointer if there is no such device, or if it does not open.
    static std::unique_ptr<MicrophoneSource> open(const QString &name);

    virtual bool hasNoise() const { return true; } // whether noise and echo have to be removed

signals:
    void recorded(const std::vector<qint16> &samples); // any number of samples
};

} // namespace palvant::media
