#pragma once

#include <QSaveFile>

#ifdef Q_OS_UNIX
#include <cerrno>
#include <unistd.h>
#endif

namespace palvant {

// Puts the new file in the place of the old one. If a part of it is missing, returns false, and the old file
// stays. When a disk on another computer is full, writing still succeeds: only fsync() tells, which QSaveFile
// doesn't ask.
inline bool commitFile(QSaveFile &file) {
    bool isWhole = file.flush();
#ifdef Q_OS_UNIX
    isWhole = isWhole && (fsync(file.handle()) == 0 || errno == EINVAL); // EINVAL: this disk has no fsync()
#endif
    return isWhole && file.commit();
}

} // namespace palvant
