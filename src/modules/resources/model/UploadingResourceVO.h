#pragma once

#include "lib/records/Record.h"
#include "lib/utils/Utils.h"
#include "platform/device/FileReference.h"

namespace palvant::resources {

// A file of this device that is uploaded to the room.
class UploadingResourceVO final : public Record {
public:
    explicit UploadingResourceVO(std::shared_ptr<FileReference> file)
        : fileRef(std::move(file)), name(this, "name", fileRef->name()) {}

    const std::shared_ptr<FileReference> fileRef;
    const QString uid = Utils::newId(); // a share area finds the upload by this id
    const QString key = Utils::newId(); // the server names the upload by this key

    Field<QString> name; // the name that the file gets in the room
    Field<qint64> totalBytes{this, "totalBytes"};
    Field<bool> converting{this, "converting"}; // the whole file has been sent, and the server works on it
    Field<bool> autoConvert{this, "autoConvert"};
    Field<bool> shared{this, "shared"};

    QString lineOfText() const override { return name; }
};

} // namespace palvant::resources
