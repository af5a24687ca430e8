#pragma once

#include "lib/clock/Clock.h"
#include "platform/web/WebPage.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPainter>
#include <QRegularExpression>
#include <QTimer>
#include <QVBoxLayout>

namespace palvant::test {

// Stands in for the page of a video service, without a web engine. It plays a clip of 100 seconds on the
// program's clock. As the real page does, it needs some time to start and to seek, and tells how long the
// clip is only once that has played.
class Clip final : public QWidget, public WebPage {
public:
    enum State { Unstarted = -1, Ended, Playing, Paused, Buffering };
    static constexpr double LENGTH = 100; // seconds

    // From now on, every clip is shown by such a page.
    static void use() {
        WebPage::use([](QWidget *parent, const QByteArray &, const QString &, const Said &said) -> WebPage * {
            return new Clip(parent, said);
        });
    }

    static Clip &of(const QWidget &view) {
        for (QWidget *widget : view.findChildren<QWidget *>()) {
            if (auto *clip = dynamic_cast<Clip *>(widget))
                return *clip;
        }
        qFatal("no clip");
    }

    State state() const { return m_state; }
    double time() const {
        const double played = m_state == Playing ? (Clock::now() - m_since) / 1000 : 0;
        return std::min(m_place + played, LENGTH);
    }

    // The clip stands still for so many milliseconds, as on a slow line.
    void stall(double length) {
        change(Buffering);
        m_starts = Clock::now() + length;
    }
    void fail(int code) { tell({{"event", "error"}, {"code", code}}); }
    void loseService() { tell({{"event", "unreachable"}}); }
    double volume() const { return m_volume; }

    QImage picture;

    void run(const QString &script) override {
        static const QRegularExpression call("^player\\.(\\w+)\\(\\.\\.\\.(.*)\\)$");
        const QRegularExpressionMatch match = call.match(script);
        const QString command = match.captured(1);
        const QJsonArray values = QJsonDocument::fromJson(match.captured(2).toUtf8()).array();
        if (command == "load") {
            m_place = values[1].toDouble();
            tell({{"event", "cued"}});
        } else if (command == "play" && m_state != Playing && m_state != Buffering) {
            if (m_state == Ended)
                m_place = 0;
            stall(800);
        } else if (command == "pause" && m_state != Ended) {
            change(Paused);
        } else if (command == "seek") {
            const bool stands = m_state == Paused;
            m_place = std::min(values[0].toDouble(), LENGTH);
            m_since = Clock::now();
            stands ? change(Paused) : stall(100);
        } else if (command == "setVolume") {
            m_volume = values[0].toDouble();
        }
    }

protected:
    void paintEvent(QPaintEvent *) override { QPainter(this).drawImage(rect(), picture); }

private:
    Clip(QWidget *parent, const Said &said) : QWidget(parent), m_said(said) {
        auto *layout = new QVBoxLayout(parent);
        layout->setContentsMargins(0, 0, 0, 0);
        layout->addWidget(this);
        QTimer::singleShot(0, this, [this] { tell({{"event", "ready"}}); });
        connect(&m_timer, &Timer::ticked, this, [this] {
            if (m_state == Buffering && Clock::now() >= m_starts)
                change(Playing);
            if (m_state == Playing && time() == LENGTH)
                change(Ended);
            if (++m_ticks % 5 == 0)
                tellTime();
        });
        m_timer.start();
    }

    void change(State state) {
        m_place = time();
        m_since = Clock::now();
        m_state = state;
        m_hasPlayed = m_hasPlayed || state == Playing;
        tell({{"event", "state"}, {"state", state}});
    }
    void tellTime() {
        tell({{"event", "time"}, {"time", time()}, {"duration", m_hasPlayed ? LENGTH : 0}, {"loaded", 0.6}});
    }
    void tell(const QJsonObject &message) { m_said(QJsonDocument(message).toJson()); }

    const Said m_said;
    State m_state = Unstarted;
    bool m_hasPlayed = false;
    double m_volume = 1;
    double m_place = 0;
    double m_since = 0;
    double m_starts = 0;
    int m_ticks = 0;
    Timer m_timer{50};
};

} // namespace palvant::test
