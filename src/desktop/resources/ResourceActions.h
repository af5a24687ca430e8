#pragma once

#include "modules/resources/ResourceModel.h"

class QFileDialog;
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

// Asks for a file; the dialog says which one.
QFileDialog *chooseFile(QWidget *parent);
// To be uploaded. One that can't be read is told, and gives none.
resources::UploadPointer fileAt(const QString &path);
// Opens the dialog that adds this file to the room.
void addFile(const QString &path, bool shared);

} // namespace palvant::desktop
