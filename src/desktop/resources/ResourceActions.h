#pragma once

#include "modules/resources/ResourceModel.h"

class QWidget;

namespace palvant::desktop {

// A link opens in the browser; for a file the participant says where it goes.
void downloadResource(const resources::ResourceVO &resource, QWidget *parent);
// An address of the web opens; of others the participant is told that they don't.
void openAddress(const QString &address);
// The room gets it as a document that everybody can see, unless the server can't make one.
void convertResource(const resources::ResourceVO &resource);
// Why it can't, by the server's limits.
void tellLimits();

// Opens the dialog that adds a file to the room, for one that the participant chooses, or for this one.
void chooseFile(QWidget *parent, bool shared);
void addFile(const QString &path, bool shared);

} // namespace palvant::desktop
