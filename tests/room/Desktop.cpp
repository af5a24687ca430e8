#include "room/Desktop.h"

#include <QBuffer>
#include <QPainter>
#include <QRandomGenerator>

namespace palvant::room {

namespace {

constexpr QRect PAGE(240, 90, 800, 560);

QByteArray png(const QImage &image) {
    QBuffer file;
    image.save(&file, "PNG");
    return file.data();
}

} // namespace

Desktop::Desktop(Room &room, const QString &userId, QObject *parent)
    : QObject(parent), m_room(room), m_userId(userId) {
    room.usersList.change(userId, [](Person &person) { person.desktop = "on"; });
    begin();
    connect(&room, &Room::commanded, this, [this](const Command &command) {
        if (command.name == "share.requestFullImage")
            m_room.share.keepDesktop(m_userId, m_screen.size(), png(m_screen));
    });
    connect(&m_timer, &QTimer::timeout, this, &Desktop::write);
    m_timer.start(300);
}

Desktop::~Desktop() {
    m_room.usersList.change(m_userId, [](Person &person) { person.desktop = "off"; });
}

void Desktop::begin() {
    QPainter painter(&m_screen);
    painter.fillRect(m_screen.rect(), QColor("#54407a"));
    painter.fillRect(PAGE.adjusted(0, -34, 0, 0), QColor("#333d4d"));
    painter.fillRect(PAGE, QColor("#fbfaf7"));
    painter.end();
    m_next = PAGE.topLeft() + QPoint(60, 50);
    m_room.share.showDesktop(m_userId, m_screen.size(), png(m_screen));
}

void Desktop::write() {
    const QRect word(m_next, QSize(QRandomGenerator::global()->bounded(20, 110), 12));
    QPainter painter(&m_screen);
    painter.fillRect(word, QColor("#4a4a4a"));
    painter.end();
    m_room.share.changeDesktop(m_userId, {{word.topLeft(), png(m_screen.copy(word))}});
    m_next.rx() = word.right() + 12;
    if (m_next.x() > PAGE.right() - 160)
        m_next = {PAGE.left() + 60, m_next.y() + 30};
    m_room.call("share", "setMouse", {m_userId, m_next.x(), m_next.y()});
    if (m_next.y() > PAGE.bottom() - 60)
        begin();
}

} // namespace palvant::room
