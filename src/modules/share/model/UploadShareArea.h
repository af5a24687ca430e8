#pragma once

#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// Stands for a file that is still on its way into the room.
class UploadShareArea final : public AbstractShareArea {
public:
    UploadShareArea() : AbstractShareArea(ShareAreaTypes::UPLOADING) {}

    Field<QString> uploadingResourceUid{this, "uploadingResourceUid"}; // known on the device that sends it

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void changed(const QString &field) override;
};

} // namespace palvant::share
