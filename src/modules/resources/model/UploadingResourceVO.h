#pragma once

#include "lib/records/Record.h"
#include "lib/utils/Utils.h"
#include "platform/device/FileReference.h"

namespace palvant::resources {

// A file of this device on its way into the room.
class UploadingResourceVO final : public Record {
public:
    explicit UploadingResourceVO(std::shared_ptr<FileReference> file)
        : fileRef(std::move(file)), name(this, "name", fileRef->name()) {}

    const std::shared_ptr<FileReference> fileRef;
    const QString uid = Utils::newId(); // by which a shared area finds it
    const QString key = Utils::newId(); // by which the server speaks of it

    Field<QString> name; // in the room
    Field<qint64> totalBytes{this, "totalBytes"};
    Field<bool> converting{this, "converting"}; // all of it has been sent, and the server works on it
    Field<bool> autoConvert{this, "autoConvert"};
    Field<bool> shared{this, "shared"};

    QString lineOfText() const override { return name; }
};

} // namespace palvant::resources
