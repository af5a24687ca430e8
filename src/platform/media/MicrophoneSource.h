#pragma once

#include <QObject>

#include <memory>
#include <vector>

namespace palvant::media {

// Speech travels in this form: one channel of 16,000 samples a second, in pieces of 20 ms.
constexpr int kSpeechRate = 16000;
constexpr int kPiece = kSpeechRate / 50;

// A microphone that is open.
class MicrophoneSource : public QObject {
    Q_OBJECT

public:
    // Null when there is no such device, or it does not open.
    static std::unique_ptr<MicrophoneSource> open(const QString &name);

    virtual bool hasNoise() const { return true; } // of a room, and an echo

signals:
    void recorded(const std::vector<qint16> &samples); // as many as there are
};

} // namespace palvant::media
