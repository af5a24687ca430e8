#include "mobile/SplashScreen.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Shade.h"

namespace palvant::mobile {

static constexpr double shortest = 2000;

SplashScreen::SplashScreen(QWidget *covered) : m_covered(covered), m_shortest(shortest) {
    setAutoFillBackground(true);
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget *, QWidget *now) {
        if (!m_covered || !m_covered->isAncestorOf(now))
            return;
        m_focus = now;
        setFocus();
    });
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
    if (m_covered)
        m_covered->show();
    new Afterimage(this, {});
    qApp->disconnect(this);
    if (m_focus)
        m_focus->setFocus();
    hide();
    deleteLater();
}

} // namespace palvant::mobile
