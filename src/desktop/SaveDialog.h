#pragma once

#include <QWidget>

#include <functional>

namespace palvant::desktop {

// Asks where a file goes. What is suggested may come from others: of that, a plain name is left. A name that
// is typed without an ending gets that of the suffix.
void saveAs(QWidget *parent, const QString &title, const QString &name,
            const std::function<void(const QString &path)> &save, const QString &suffix = {});

} // namespace palvant::desktop
