#include "desktop/BroadcastUtils.h"

#include "core/streams/NetStreamExtended.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Theme.h"

#include <QPlainTextEdit>
#include <QScrollBar>
#include <QSlider>

namespace palvant::desktop {

static constexpr int longestBuffer = 100;

BroadcastUtils::BroadcastUtils(QWidget *parent)
    : QWidget(parent), bufferTimeSlider(new QSlider(Qt::Horizontal)), ta(new QPlainTextEdit) {
    bufferTimeSlider->setRange(0, longestBuffer);
    bufferTimeSlider->setAccessibleName(text("conference", "labelBufferTime"));
    bufferTimeSlider->setToolTip(text("conference", "labelBufferTime"));
    ta->setReadOnly(true);
    ta->setFrameShape(QFrame::NoFrame);
    ta->viewport()->setAutoFillBackground(false);
    ta->setLineWrapMode(QPlainTextEdit::NoWrap);
    ta->setAccessibleName(text("conference", "labelStreamFigures"));
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(bufferTimeSlider);
    column->addWidget(ta, 1);
    connect(bufferTimeSlider, &QSlider::valueChanged, this,
            [this](int tenths) { m_netStream->setBufferTime(tenths / 10.); });
    connect(&m_timer, &Timer::ticked, this, &BroadcastUtils::refresh);
    refresh();
}

void BroadcastUtils::setNetStream(const std::shared_ptr<NetStreamExtended> &netStream) {
    if (m_netStream == netStream)
        return;
    m_netStream = netStream;
    refresh();
}

static void list(const Record &record, const QString &indent, QStringList &lines) {
    for (const FieldBase *field : record.fields())
        lines << indent + field->name() + ": " + field->toVariant().toString();
}

void BroadcastUtils::refresh() {
    setEnabled(m_netStream != nullptr);
    if (!m_netStream)
        return;
    const QSignalBlocker silent(bufferTimeSlider);
    bufferTimeSlider->setValue(qRound(m_netStream->bufferTime() * 10));
    QStringList lines{"bufferTime: " + QString::number(m_netStream->bufferTime()),
                      "time: " + QString::number(m_netStream->time())};
    list(*m_netStream, {}, lines);
    if (const auto data = m_netStream->data())
        list(*data, "    ", lines);
    const int at = ta->verticalScrollBar()->value();
    ta->setPlainText(lines.join('\n'));
    ta->verticalScrollBar()->setValue(at);
}

void BroadcastUtils::showEvent(QShowEvent *) {
    refresh();
    m_timer.start();
}

void BroadcastUtils::hideEvent(QHideEvent *) {
    m_timer.stop();
}

void BroadcastUtils::paintEvent(QPaintEvent *) {
    QPainter(this).fillRect(rect(), theme::shade);
}

} // namespace palvant::desktop
