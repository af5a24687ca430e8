#include "platform/widgets/TextPictures.h"

#include "platform/device/Device.h"
#include "platform/widgets/Picture.h"

#include <QAbstractTextDocumentLayout>
#include <QTextCursor>
#include <QTextDocument>

namespace palvant {

// In milliseconds. The later a picture stands in the text, the further on in its movement it is, so that
// pictures beside each other don't move alike.
static constexpr int lag = 370;

TextPictures::TextPictures(QTextDocument *text) : QObject(text) {
    text->documentLayout()->registerHandler(QTextFormat::ImageObject, this);
    m_age.start();
    m_next.setSingleShot(true);
    m_next.setTimerType(Qt::PreciseTimer);
    connect(&m_next, &QTimer::timeout, this, &TextPictures::moved);
}

void TextPictures::insert(QTextCursor &cursor, const QString &picture, int side) {
    QTextImageFormat format;
    format.setName(picture);
    format.setWidth(side);
    format.setHeight(side);
    format.setVerticalAlignment(QTextCharFormat::AlignMiddle);
    cursor.insertImage(format);
}

QSizeF TextPictures::intrinsicSize(QTextDocument *, int, const QTextFormat &format) {
    return {format.toImageFormat().width(), format.toImageFormat().height()};
}

void TextPictures::drawObject(QPainter *painter, const QRectF &place, QTextDocument *, int position,
                              const QTextFormat &format) {
    const QList<Frame> &frames = movingPicture(format.toImageFormat().name(), place.size().toSize(),
                                               painter->device()->devicePixelRatioF());
    auto frame = frames.begin();
    if (frames.size() > 1 && !Device::instance().wantsLessMotion()) {
        const int now = int((m_age.elapsed() + position * lag) % frames.last().end);
        frame = std::ranges::upper_bound(frames, now, {}, &Frame::end);
        const int rest = frame->end - now;
        if (!m_next.isActive() || m_next.remainingTime() > rest)
            m_next.start(rest);
    }
    painter->drawPixmap(place.topLeft(), frame->picture);
}

} // namespace palvant
