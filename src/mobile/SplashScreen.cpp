#include "mobile/SplashScreen.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Shade.h"

namespace palvant::mobile {

static constexpr double shortest = 2000;

SplashScreen::SplashScreen(QWidget *parent) : QWidget(parent), m_shortest(shortest) {
    setAutoFillBackground(true);
    (new QVBoxLayout(this))->addWidget(new ImageEX("logo"), 0, Qt::AlignCenter);
    connect(&m_shortest, &Timer::ticked, this, [this] {
        m_shortest.stop();
        m_isSeen = true;
        end();
    });
    m_shortest.start();
}

void SplashScreen::setReady() {
    m_isReady = true;
    end();
}

void SplashScreen::end() {
    if (!m_isReady || !m_isSeen)
        return;
    new Afterimage(this, {});
    hide();
    deleteLater();
}

} // namespace palvant::mobile
