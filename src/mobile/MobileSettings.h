#pragma once

#include "lib/records/Record.h"

#include <QDomDocument>

namespace palvant::mobile {

// What the phone remembers from one run to the next: the file settings.xml. What others keep in there stays.
class MobileSettings final : public Record {
public:
    // Reads the file, or writes the first one.
    MobileSettings();

    // Writing a field changes what is in memory only.
    Field<QString> serverAddress; // of the portal
    Field<QString> camera{this, "camera", "front"};
    Field<QString> userCode{this, "userCode"}; // of the last room
    Field<QString> language{this, "language"}; // empty: that of the device

    void setSettings(const QString &name, const QString &value, bool save = true);

private:
    void save();

    const std::array<Field<QString> *, 4> m_fields{&serverAddress, &camera, &userCode, &language};
    QDomDocument m_document;
};

} // namespace palvant::mobile
