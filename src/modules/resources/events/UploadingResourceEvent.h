#pragma once

#include "lib/events/BasicEvent.h"
#include "modules/resources/model/UploadingResourceVO.h"

namespace palvant::resources {

// The upload of a file has failed.
class UploadingResourceEvent final : public BasicEvent {
public:
    static inline const QString ERROR = "uploadingResourceEventError";

    UploadingResourceEvent(const QString &type, std::shared_ptr<UploadingResourceVO> resource)
        : BasicEvent(type), resource(std::move(resource)) {}

    const std::shared_ptr<UploadingResourceVO> resource;
};

} // namespace palvant::resources
