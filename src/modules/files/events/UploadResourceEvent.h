#pragma once

#include "lib/events/BasicEvent.h"
#include "modules/files/model/UploadingResourceVO.h"

namespace palvant::files {

// The participant has chosen a file for the room.
class UploadResourceEvent final : public BasicEvent {
public:
    static inline const QString SELECT_FILE = "uploadResourceEventSelectFile";

    UploadResourceEvent(const QString &type, std::shared_ptr<UploadingResourceVO> resource)
        : BasicEvent(type), resource(std::move(resource)) {}

    const std::shared_ptr<UploadingResourceVO> resource;
};

} // namespace palvant::files
