#include "platform/media/SoundClip.h"

#include "platform/media/AudioDecoder.h"

#include <QtEndian>

namespace palvant::media {

SoundClip::SoundClip(const QString &path) {
    constexpr int kRatePlace = 24, kStart = 44;
    QFile file(path);
    const QByteArray bytes = file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    if (bytes.size() < kStart)
        return;
    m_step = double(qFromLittleEndian<quint32>(bytes.constData() + kRatePlace)) / kRate;
    for (qsizetype i = kStart; i + 1 < bytes.size(); i += 2)
        m_samples.push_back(qFromLittleEndian<qint16>(bytes.constData() + i) / 32768.f);
    Speaker::instance().add(this);
}

SoundClip::~SoundClip() {
    Speaker::remove(this);
}

double SoundClip::progress() const {
    return m_samples.size() < 2 ? 1 : std::min(m_place / (m_samples.size() - 1), 1.);
}

void SoundClip::mix(float *samples, int pairs, double) {
    double place = m_place;
    for (int i = 0; i < pairs && place + 1 < m_samples.size(); ++i, place += m_step) {
        const auto before = std::size_t(place);
        const float part = float(place - before);
        const float sample = m_samples[before] * (1 - part) + m_samples[before + 1] * part;
        for (int channel = 0; channel < kChannels; ++channel)
            samples[i * kChannels + channel] += sample;
    }
    m_place = place;
}

} // namespace palvant::media
