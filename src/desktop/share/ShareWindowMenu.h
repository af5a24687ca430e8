#pragma once

#include <QPoint>

#include <functional>

class QWidget;

namespace palvant::desktop {

// Asks at that point of the screen in which of the share windows something is to appear.
void openShareWindowMenu(QWidget *parent, const QPoint &point,
                         const std::function<void(const QString &windowId)> &chosen);

} // namespace palvant::desktop
