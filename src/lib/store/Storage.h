#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

namespace palvant {

// Where the program keeps what it remembers from one run to the next. Names are relative to its directory.
class Storage {
public:
    static const QString &directory();
    // At the start of the program, before anything is read. The default is a folder in the user's data
    // folder.
    static void setDirectory(const QString &path);
    static QString path(const QString &name) { return directory() + '/' + name; }

    // None when there is no such file; one that can't be read is as good as an empty one.
    static std::optional<QByteArray> read(const QString &name);
    // Whole or not at all, and readable by its owner only. A failure is logged.
    static bool write(const QString &name, const QByteArray &content);
    // Keeps a damaged file as "name.damaged", out of the way of the next one.
    static void putAside(const QString &name);
};

} // namespace palvant
