#pragma once

#include <QElapsedTimer>
#include <QTextObjectInterface>
#include <QTimer>

namespace palvant {

// Draws the pictures of assets/ that stand in a text. They move, each at its own pace, unless the system asks
// for less motion.
class TextPictures final : public QObject, public QTextObjectInterface {
    Q_OBJECT
    Q_INTERFACES(QTextObjectInterface)

public:
    explicit TextPictures(QTextDocument *text);

    static void insert(QTextCursor &cursor, const QString &picture, int side);

signals:
    // What was drawn last is to be drawn again.
    void moved();

private:
    QSizeF intrinsicSize(QTextDocument *text, int position, const QTextFormat &format) override;
    void drawObject(QPainter *painter, const QRectF &place, QTextDocument *text, int position,
                    const QTextFormat &format) override;

    QElapsedTimer m_age;
    QTimer m_next; // movement
};

} // namespace palvant
