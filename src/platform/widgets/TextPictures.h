#pragma once

#include <QElapsedTimer>
#include <QTextObjectInterface>
#include <QTimer>

namespace palvant {

// Draws pictures from assets/ inside a text. Animated pictures move, unless the system asks for less motion.
class TextPictures final : public QObject, public QTextObjectInterface {
    Q_OBJECT
    Q_INTERFACES(QTextObjectInterface)

public:
    explicit TextPictures(QTextDocument *text);

    static void insert(QTextCursor &cursor, const QString &picture, int side);

signals:
    // A picture has moved, so the text has to be drawn again.
    void moved();

private:
    QSizeF intrinsicSize(QTextDocument *text, int position, const QTextFormat &format) override;
    void drawObject(QPainter *painter, const QRectF &place, QTextDocument *text, int position,
                    const QTextFormat &format) override;

    QElapsedTimer m_age;
    QTimer m_next; // until the next movement
};

} // namespace palvant
