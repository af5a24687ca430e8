#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::resources {

// One of the room's files, or a link.
class ResourceVO final : public PlainRecord<ResourceVO> {
public:
    // What it is.
    static inline const QString URL = "url";
    static inline const QString VIDEO = "video";
    static inline const QString PRESENTATION_P2F = "presentationP2F";
    static inline const QString PRESENTATION_ISPRING = "presentationISpring";
    static inline const QString PRESENTATION_RAW = "presentationImagesRaw";
    static inline const QString DOCUMENT = "document";
    static inline const QString IMAGE = "image";

    // Whether the server has made of it what the room can show.
    static inline const QString FILE_NOT_CONVERTED = "notConverted";
    static inline const QString FILE_CONVERTING = "converting";
    static inline const QString FILE_CONVERTED = "converted";

    Field<QString> id{this, "id"};
    Field<bool> isConvertible{this, "isConvertible"};
    Field<QString> convertStatus{this, "convertStatus"};
    Field<bool> isShared{this, "isShared"};
    Field<QString> name{this, "name"};
    // What the room shows: below the files' address, or a link.
    Field<QString> path{this, "path", {}, Announce::Changes, decoded};
    // What was added: below the portal's address, or a link.
    Field<QString> originalPath{this, "originalPath", {}, Announce::Changes, decoded};
    Field<qint64> size{this, "size"}; // in whole kilobytes; bytes when it travels
    Field<QString> type{this, "type"};
    Field<QString> userId{this, "userId"}; // who has added it
    Field<QString> userName{this, "userName"};
    // The names of the two files.
    Field<QString> fileName{this, "fileName"};
    Field<QString> convertedFileName{this, "convertedFileName"};
    auto fields() {
        return std::tie(id, isConvertible, convertStatus, isShared, name, path, originalPath, size, type,
                        userId, userName, fileName, convertedFileName);
    }

    // As in "1.5 MB".
    QString sizeFormated() const;
    // The room can show it.
    bool isViewable();

    // Which service plays a linked video. To ask for Vimeo's marks its links as converted.
    bool isYouTubeUrl() const;
    QString youTubeIdByPath() const; // null when there is none
    bool isImbaURL() const;
    bool isVimeoURL();
    int vimeoClipId() const; // 0 when there is none

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }
    // Whether the server is still busy with it, how large it is, and whose.
    QString description() const override;

private:
    static QString decoded(QString path);
};

} // namespace palvant::resources
