#pragma once

#include "room/MeetingServer.h"
#include "room/Wire.h"

namespace palvant::room {

class Room;

// The server's side of one module: answers its commands and calls the clients.
class Module {
public:
    Q_DISABLE_COPY_MOVE(Module)

protected:
    Module(Room &room, const QString &name);
    ~Module() = default;

    // Sets the member function that answers a command of this module. It takes the client, and the arguments
    // of the command in its own types. What it returns is the answer.
    template<class Self, class Result, class... Arguments>
    void on(const QString &command, Result (Self::*handler)(Client &, Arguments...)) {
        m_server.know(m_name + '.' + command, [this, handler](const Command &call) {
            if (call.arguments.size() != qsizetype(sizeof...(Arguments)))
                throw ArgumentError(
                    QString("%1 arguments, not %2").arg(call.arguments.size()).arg(sizeof...(Arguments)));
            return run(static_cast<Self *>(this), handler, call, std::index_sequence_for<Arguments...>());
        });
    }

    // Accepts these commands, but does nothing.
    void accept(const QStringList &commands);

    // Keeps settings that are the same for everybody in the room. The map holds their first values.
    void keepSettings(const QMap<QString, QString> &settings);
    const QString &setting(const QString &name) const;

    // Calls a command of this module in every client.
    void call(const QString &command, const QVariantList &arguments = {});

    Room &m_room;
    const QString m_name;

private:
    template<class Self, class Result, class... Arguments, std::size_t... I>
    static QVariant run(Self *self, Result (Self::*handler)(Client &, Arguments...), const Command &call,
                        std::index_sequence<I...>) {
        const auto result = [&] {
            return (self->*handler)(*call.client,
                                    argument<std::remove_cvref_t<Arguments>>(call.arguments.at(I))...);
        };
        if constexpr (std::is_void_v<Result>) {
            result();
            return true;
        } else {
            return answerOf(result());
        }
    }

    void logOnServer(Client &client, const QString &text);
    QString getSettingsParameter(Client &client, const QString &name);
    void setSettingsParameter(Client &client, const QString &name, const QString &value);

    MeetingServer &m_server;
    QMap<QString, QString> m_settings;
};

} // namespace palvant::room
