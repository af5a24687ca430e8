#pragma once

#include "lib/records/Record.h"

#include <QDomDocument>

namespace palvant::mobile {

// The settings that the phone client keeps for its next start, in the file settings.xml. Other elements in
// that file stay as they are.
class MobileSettings final : public Record {
public:
    // Reads the file. If it is missing or damaged, writes a new one.
    MobileSettings();

    // A change of a field isn't saved: call setSettings() for that.
    Field<QString> serverAddress; // the address of the portal
    Field<QString> camera{this, "camera", "front"};
    Field<QString> userCode{this, "userCode"}; // the code of the last room
    Field<QString> language{this, "language"}; // empty: the language of the device

    void setSettings(const QString &name, const QString &value, bool save = true);

private:
    void save();

    const std::array<Field<QString> *, 4> m_fields{&serverAddress, &camera, &userCode, &language};
    QDomDocument m_document;
};

} // namespace palvant::mobile
