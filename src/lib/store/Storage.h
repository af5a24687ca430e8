#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace palvant {

// The files that the program keeps from one run to the next. Their names are relative to directory().
class Storage {
public:
    static const QString &directory();
    // Call this when the program starts, before anything is read. The default is a folder in the user's data
    // folder.
    static void setDirectory(const QString &path);
    static QString path(const QString &name) { return directory() + '/' + name; }

    // Returns nothing if there is no such file, and an empty content if the file can't be read.
    static std::optional<QByteArray> read(const QString &name);
    // Replaces the file as a whole. If that fails, the old file stays, and the failure is logged. Only the
    // user of this computer can read the file.
    static bool write(const QString &name, const QByteArray &content);
    // Renames a damaged file to "name.damaged", so that a new one can take its place.
    static void putAside(const QString &name);
};

} // namespace palvant
