#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::resources {

// One of the room's files, or a link.
class ResourceVO final : public PlainRecord<ResourceVO> {
public:
    // Values of `type`.
    static inline const QString URL = "url";
    static inline const QString VIDEO = "video";
    static inline const QString PRESENTATION_P2F = "presentationP2F";
    static inline const QString PRESENTATION_ISPRING = "presentationISpring";
    static inline const QString PRESENTATION_RAW = "presentationImagesRaw";
    static inline const QString DOCUMENT = "document";
    static inline const QString IMAGE = "image";

    // Values of `convertStatus`: whether the server has converted the file into something that the room can
    // show.
    static inline const QString FILE_NOT_CONVERTED = "notConverted";
    static inline const QString FILE_CONVERTING = "converting";
    static inline const QString FILE_CONVERTED = "converted";

    Field<QString> id{this, "id"};
    Field<bool> isConvertible{this, "isConvertible"};
    Field<QString> convertStatus{this, "convertStatus"};
    UndoField<bool> isShared{this, "isShared"};
    Field<QString> name{this, "name"};
    // The converted file, relative to ResourceModel::filesAddress, or a link.
    Field<QString> path{this, "path", {}, Announce::Changes, decoded};
    // The original file, relative to ResourceModel::portalAddress, or a link.
    Field<QString> originalPath{this, "originalPath", {}, Announce::Changes, decoded};
    Field<qint64> size{this, "size"}; // in kilobytes; the server counts in bytes
    Field<QString> type{this, "type"};
    Field<QString> userId{this, "userId"}; // the participant who has added the resource
    Field<QString> userName{this, "userName"};
    // The names of the original file and of the converted one.
    Field<QString> fileName{this, "fileName"};
    Field<QString> convertedFileName{this, "convertedFileName"};
    auto fields() {
        return std::tie(id, isConvertible, convertStatus, isShared, name, path, originalPath, size, type,
                        userId, userName, fileName, convertedFileName);
    }

    // For example "1.5 MB".
    QString sizeFormated() const;
    // Whether the room can show it.
    bool isViewable();

    // Which service plays a linked video. isVimeoURL() also marks such a link as converted.
    bool isYouTubeUrl() const;
    QString youTubeIdByPath() const; // a null text if the link has no id
    bool isImbaURL() const;
    bool isVimeoURL();
    int vimeoClipId() const; // 0 if the link has no id

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }
    // Whether the server is converting the file, how large it is, and who has added it.
    QString description() const override;

private:
    static QString decoded(QString path);
};

} // namespace palvant::resources
