#pragma once

#include "lib/log/LogUtil.h"
#include "modules/share/companion/MessageReader.h"

#include <QTcpSocket>

namespace palvant::share {

// The connection to the companion, a program on this computer that sends the participant's screen. A message
// that is sent while the connection is closed is lost, but opens the connection.
class Bridge final : public QObject {
    Q_OBJECT

public:
    static Bridge &getInstance();

    enum class Companion { Older, Newer };
    Companion companion() const { return m_companion; }
    void setCompanion(Companion companion); // closes the connection to the other companion

    // Where the companions listen, and whether a message opens the connection.
    struct Settings {
        QHash<Companion, quint16> ports{{Companion::Older, 12345}, {Companion::Newer, 12346}};
        QString host = "127.0.0.1";
        bool autoConnect = true;

        // Reads an XML file. A setting that isn't in the file keeps its value.
        void read(const QString &path);
    } settings;

    bool isConnected() const { return m_socket && m_socket->state() == QTcpSocket::ConnectedState; }
    void connectToCompanion();
    void disconnectFromCompanion();

    // The responder is called with the answer to this message.
    using Responder = std::function<void(const MessagePointer &answer)>;
    void sendMessage(const MessagePointer &message, const Responder &responder = {});
    // Opens the connection if necessary, sends the message, and closes the connection.
    void sendLast(const MessagePointer &message);

signals:
    // A message from the companion, or a notice about an error.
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
