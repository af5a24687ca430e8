#pragma once

#include <QObject>
#include <QVariant>

#include <functional>

namespace palvant::rtmp {

class PeerStream;
class Session;

// A call from the other end. It is answered now, later or never; a second answer does nothing.
struct Call {
    using Answer = std::function<void(const QVariant &)>;
    QString method;
    QVariantList arguments;
    Answer answer;
    Answer fail;
};

// One client of a server, from its connect request on. The server deletes it after closed().
class Peer : public QObject {
    Q_OBJECT
public:
    using Answer = std::function<void(const QVariant &)>;

    // The connect request.
    QString url() const;
    QVariantMap commandObject() const;
    QVariantList arguments() const;

    void accept(const QVariantMap &info = {});
    void reject(const QString &description, const QVariantMap &info = {});

    void call(const QString &method, const QVariantList &arguments = {}, Answer result = {},
              Answer failure = {});

    // Ends the connection; the text that is given goes out before it, as it stands: half a message, or
    // garbage.
    void hangUp(const QByteArray &last = {});
    void write(const QByteArray &garbage);

signals:
    void called(const palvant::rtmp::Call &call);
    // Each answers with the status notices that its caller chooses, such as "NetStream.Publish.Start".
    void published(palvant::rtmp::PeerStream *stream, const QString &kind);
    void played(palvant::rtmp::PeerStream *stream, double start);
    void closed();
};

} // namespace palvant::rtmp
