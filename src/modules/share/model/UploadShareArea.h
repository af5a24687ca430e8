#pragma once

#include "modules/share/model/AbstractShareArea.h"

namespace palvant::share {

// Stands for a file that is still being uploaded.
class UploadShareArea final : public AbstractShareArea {
public:
    UploadShareArea() : AbstractShareArea(ShareAreaTypes::UPLOADING) { relabel(); }

    // Only the device that uploads the file knows this id.
    Field<QString> uploadingResourceUid{this, "uploadingResourceUid"};

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void changed(const QString &field) override;
    QString ownLabel() const override;
};

} // namespace palvant::share
