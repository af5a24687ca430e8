#include "modules/resources/model/ResourceFileLimitations.h"

namespace palvant::resources {

void ResourceFileLimitations::write(ParamsReader &out) const {
    out.writeInt(fileSize);
    out.writeIndefiniteArray(QVariantList(fileExtensions.begin(), fileExtensions.end()));
}

// A count comes before the extensions, but it can be wrong. So all remaining values are read as extensions.
void ResourceFileLimitations::read(ParamsReader &in) {
    fileSize = in.readInt();
    in.readInt();
    fileExtensions = toTexts(in.paramsList());
    in.setParamsList({});
}

} // namespace palvant::resources
