#pragma once

#include "modules/resources/ResourceModel.h"

class QFileDialog;
class QWidget;

namespace palvant::desktop {

// Opens a link in the browser. For a file, asks the participant where to save it.
void downloadResource(const resources::ResourceVO &resource, QWidget *parent);
// Opens an http or https address in the browser. For another address, tells the participant that it can't be
// opened.
void openAddress(const QString &address);
// Asks the server to convert the file into a document that the room can show. If the file can't be converted,
// tells the participant why.
void convertResource(const resources::ResourceVO &resource);
// Tells the participant which files the server can convert.
void tellLimits();

// Opens a dialog in which the participant chooses a file. Its signal fileSelected() says which one.
QFileDialog *chooseFile(QWidget *parent);
// Returns the file at this path, ready to be uploaded. If it can't be read, tells the participant, and
// returns a null pointer.
resources::UploadPointer fileAt(const QString &path);
// Opens the dialog that adds this file to the room.
void addFile(const QString &path, bool shared);

} // namespace palvant::desktop
