#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::resources {

// The limits for files that the server can convert.
struct ResourceFileLimitations final : IConvertable {
    int fileSize = 0;           // the largest, in megabytes; below 0 for any size
    QStringList fileExtensions; // in lower case, without the dot

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
};

} // namespace palvant::resources
