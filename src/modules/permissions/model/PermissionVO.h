#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::permissions {

// One right, and whether a participant has it or a role gives it.
class PermissionVO final : public PlainRecord<PermissionVO> {
public:
    static inline const QString CHAT_INSERT_SMILES = "chatInsertSmylesPerm";
    static inline const QString CHAT_OPEN_PRIVATE_CHAT = "openPrivateChatPerm";
    static inline const QString CHAT_MODERATION = "chatModerationPerm";
    static inline const QString CHAT_WRITE = "chatWritePerm";
    static inline const QString CHAT_ARCHIVATION = "chatArchivationPerm";
    static inline const QString CHAT_COLORING = "chatColoringPerm";
    static inline const QString CHAT_LOOKING_WRITING_USERS = "chatLookingWritingUsers";
    static inline const QString CHAT_ABILITY_SEE_PRIVATE_CHAT = "chatAbilitySeePrivateChatPerm";
    static inline const QString CHAT_ABILITY_SEE_QUESTIONS = "chatAllQuestions";
    static inline const QString CHAT_ABILITY_ASK_QUESTIONS = "chatAskQuestion";
    static inline const QString CONFERENCE_CAMERA_PUBLISH = "conferenceCameraPublishPerm";
    static inline const QString CONFERENCE_MICROPHONE_PUBLISH = "conferenceMicrophonePublishPerm";
    static inline const QString CONFERENCE_ADMINISTRATION = "conferenceAdministrationPerm";
    static inline const QString CONFERENCE_PUBLISH_ADMINISTRATION = "conferencePublishAdministrationPerm";
    static inline const QString CONFERENCE_USER_SETTINGS_ADMIN = "usersSettingsControl";
    static inline const QString RESOURECES_ADMINISTRATION = "resourcesAdministration";
    static inline const QString RESOURECES_DOWNLOAD = "resourcesDownload";
    static inline const QString SHARE_CONTENT_SHARING = "shareContentSharing";
    static inline const QString SHARE_ADMINISTRATION = "shareAdministration";
    static inline const QString SHARE_DRAWING = "shareDrawing";
    static inline const QString SHARE_POINTER = "sharePointer";
    static inline const QString SHARE_DESKTOP = "shareDesktop";
    static inline const QString USER_INFO = "userInfo";
    // To manage the room. A participant who has this right is called a host.
    static inline const QString ROOM_ADMINISTRATION = "roomAdministration";
    static inline const QString LAYOUT_MANAGEMENT = "layoutManagement";
    static inline const QString USERS_BLOCKING = "usersBlocking";

    explicit PermissionVO(const QString &name = {}, bool value = false, const QString &group = {});

    Field<QString> name{this, "name"};
    Field<bool> value{this, "value", false, Announce::EveryWrite};
    Field<QString> group{this, "group"}; // the heading under which dialogs show it
    auto fields() { return std::tie(name, value, group); }

    // The style name of its picture.
    QString iconStyleName() const { return name->isNull() ? QString() : name + "Style"; }

    QString lineOfText() const override { return name; }
};

} // namespace palvant::permissions
