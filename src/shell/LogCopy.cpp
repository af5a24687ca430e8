#include "shell/LogCopy.h"

#include "lib/clock/Clock.h"
#include "platform/widgets/Scale.h"

namespace palvant::shell {

namespace {

constexpr double quick = 500;
constexpr int enough = 6;
constexpr double flash = 300;
constexpr int lineWidth = 4;

class Frame : public QWidget {
public:
    explicit Frame(QWidget *window) : QWidget(window), m_end(flash) {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        resize(window->size());
        show();
        connect(&m_end, &Timer::ticked, this, &QObject::deleteLater);
        m_end.start();
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        const int half = dp(lineWidth) / 2;
        painter.setPen(QPen(Qt::red, dp(lineWidth), Qt::SolidLine, Qt::SquareCap, Qt::MiterJoin));
        painter.drawRect(rect().adjusted(half, half, -half, -half));
    }

private:
    Timer m_end;
};

// If no widget accepts a touch, Qt sends it again as a press of the mouse. Such a press isn't a second tap.
bool isTap(const QEvent &event) {
    return event.type() == QEvent::TouchEnd ||
           (event.type() == QEvent::MouseButtonRelease &&
            static_cast<const QMouseEvent &>(event).source() == Qt::MouseEventNotSynthesized);
}

} // namespace

LogCopy::LogCopy(QWidget *window, const QStringList &lines) : m_window(window), m_lines(lines) {
    qApp->installEventFilter(this);
}

bool LogCopy::eventFilter(QObject *object, QEvent *event) {
    if (isTap(*event) && object == m_window->windowHandle())
        tap();
    return false;
}

void LogCopy::tap() {
    const double before = std::exchange(m_lastTap, Clock::now());
    m_totalTaps = m_lastTap - before < quick ? m_totalTaps + 1 : 0;
    if (m_totalTaps == enough) {
        m_totalTaps = 0;
        copy();
    }
}

void LogCopy::copy() const {
    QString text;
    for (const QString &line : m_lines)
        text += line + '\n';
    QGuiApplication::clipboard()->setText(text);
    new Frame(m_window);
}

} // namespace palvant::shell
