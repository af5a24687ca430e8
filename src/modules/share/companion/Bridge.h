#pragma once

#include "lib/log/LogUtil.h"
#include "modules/share/companion/MessageReader.h"

#include <QTcpSocket>

namespace palvant::share {

// The line to the companion, a program on this computer that sends the participant's screen. Nothing waits
// for the line: what is sent while it is closed is lost, and opens it.
class Bridge final : public QObject {
    Q_OBJECT

public:
    static Bridge &getInstance();

    enum class Companion { Older, Newer };
    Companion companion() const { return m_companion; }
    void setCompanion(Companion companion); // of another one, the line is closed

    // Where they listen, and whether a message opens the line.
    struct Settings {
        QHash<Companion, quint16> ports{{Companion::Older, 12345}, {Companion::Newer, 12346}};
        QString host = "127.0.0.1";
        bool autoConnect = true;

        // An XML file, which may lack any of them, or be missing.
        void read(const QString &path);
    } settings;

    bool isConnected() const { return m_socket && m_socket->state() == QTcpSocket::ConnectedState; }
    void connectToCompanion();
    void disconnect();

    // The function runs with the answer to this very message.
    using Responder = std::function<void(const MessagePointer &answer)>;
    void sendMessage(const MessagePointer &message, const Responder &responder = {});
    // Arrives even over a line that has still to open. The line is closed behind it.
    void sendLast(const MessagePointer &message);

signals:
    // From the companion, or a notice of what went wrong.
    void received(const palvant::share::MessagePointer &message);

private:
    Bridge();

    void close();
    void receive();
    void deliver(const MessagePointer &message);

    const Logger log = LogUtil::getLogger("drostel.Bridge");
    Companion m_companion = Companion::Older;
    QTcpSocket *m_socket = nullptr;
    MessageReader m_reader;
    QHash<QString, Responder> m_responders; // by the message's uid
};

} // namespace palvant::share
