#pragma once

#include "platform/rtmp/Connection.h"
#include "room/Room.h"
#include "support/Recording.h"

#include <QTemporaryDir>

namespace palvant::test {

// Records a practice room as the server does. The recording holds the state of the room at the beginning, and
// then all calls of the room, at the times that the test gives.
class Tape {
public:
    explicit Tape(room::Room &room) : m_room(room) {
        m_connection.setClient([this](const QString &, const QVariantList &call) {
            recording.calls.append({m_time, call});
            return QVariant();
        });
        QVariantList signIn;
        signIn.append(QVariant(QVariantList{"recorder", "s", "", "", true, "", "", "en", "web#1"}));
        m_connection.open(room.address() + room.roomName, signIn);
        for (const char *command :
             {"controlPanel.getViewSettings", "usersList.getUsersList", "permissions.getRoles",
              "chat.getPublicChats", "chat.getChatsSettings", "conference.getConferenceSettings",
              "conference.getTranslationWindows", "share.getSharedWindows", "resources.getResourcesList",
              "polls.getPolls", "polls.getAnswers"}) {
            const QString method = QString(command).section('.', 1);
            ask(command, [this, method](const QVariant &answer) { recording.answers[method] = answer; });
        }
        at(0);
        call("record", "changeSettingsParameter", {"record", "true"});
    }

    // The room's next calls get this time in the recording.
    void at(double time) {
        bool heard = false; // whether all earlier calls have arrived
        ask("share.getSharedWindows", [&](const QVariant &) { heard = true; });
        if (!m_room.waitUntil([&] { return heard; }))
            qFatal("The room that is to be recorded says nothing");
        m_time = time;
    }
    void call(const QString &module, const QString &command, const QVariantList &arguments) {
        recording.calls.append({m_time, QVariantList{module, command} + arguments});
    }

    // Writes an archive with the recording and these files into a folder of its own, and returns its path.
    QString write(const QMap<QString, QByteArray> &files = {}) {
        at(m_time);
        Zip zip;
        zip.add({"room.zpvr", recording.file(), 0100644, true});
        for (const auto &[name, content] : files.asKeyValueRange())
            zip.add({name, content});
        QFile file(m_folder.filePath("room.zpvor"));
        return file.open(QFile::WriteOnly) && file.write(zip.bytes()) > 0 ? file.fileName() : QString();
    }

    Recording recording;

private:
    void ask(const QString &command, const rtmp::Connection::Answer &answer) {
        m_connection.call("main.call", {command, QVariant(QVariantList())}, answer);
    }

    room::Room &m_room;
    QTemporaryDir m_folder;
    rtmp::Connection m_connection;
    double m_time = 0;
};

} // namespace palvant::test
