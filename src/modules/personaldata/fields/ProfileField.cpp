#include "modules/personaldata/fields/ProfileField.h"

#include "core/PlayerType.h"

namespace palvant::personaldata {

namespace {

template<class Kind>
std::shared_ptr<ProfileField> make() {
    return std::make_shared<Kind>();
}

} // namespace

std::shared_ptr<ProfileField> ProfileField::getSybclassByType(const QString &type) {
    static const QHash<QString, std::shared_ptr<ProfileField> (*)()> kinds{
        {ProfileFieldType::INPUT, make<InputProfileField>},
        {ProfileFieldType::ENUM, make<EnumeratedProfileField>},
        {ProfileFieldType::COMBO, make<ComboProfileField>},
        {ProfileFieldType::RADIO, make<RadioProfileField>},
        {ProfileFieldType::ROLES, make<RolesProfileField>},
        {ProfileFieldType::PHOTO, make<PhotoProfileField>}};
    const auto kind = kinds.find(type);
    return kind == kinds.end() ? nullptr : (*kind)();
}

void InputProfileField::read(ParamsReader &in) {
    ProfileField::read(in);
    format = in.readString();
    length = in.readInt();
}

void InputProfileField::write(ParamsReader &out) const {
    ProfileField::write(out);
    out.writeString(format);
    out.writeInt(length);
}

void EnumeratedProfileField::read(ParamsReader &in) {
    ProfileField::read(in);
    items.assign(in.readArray<EnumeratedProfileFieldItem>());
}

void EnumeratedProfileField::write(ParamsReader &out) const {
    ProfileField::write(out);
    out.writeArray(items);
}

void RadioProfileField::read(ParamsReader &in) {
    EnumeratedProfileField::read(in);
    direction = in.readString();
}

void RadioProfileField::write(ParamsReader &out) const {
    EnumeratedProfileField::write(out);
    out.writeString(direction);
}

bool PhotoProfileField::hasRow() const {
    return visible && !PlayerType::isMobile();
}

} // namespace palvant::personaldata
