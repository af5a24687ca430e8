#pragma once

#include <QWidget>

#include <functional>

namespace palvant::desktop {

// Asks the participant where to save a file. The suggested name may come from somebody else, so only a plain
// file name is left of it. If the participant types a name without an extension, the suffix is added. The
// parent may be gone when the file is saved.
void saveAs(QWidget *parent, const QString &title, const QString &name,
            const std::function<void(const QString &path)> &save, const QString &suffix = {});

} // namespace palvant::desktop
