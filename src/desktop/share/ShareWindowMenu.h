#pragma once

#include <QPoint>
#include <QStringList>

class QWidget;

namespace palvant::desktop {

// Asks at that point of the screen which of the share windows is to show the files or links.
void openShareWindowMenu(QWidget *parent, const QStringList &resourceIds, const QPoint &point);

} // namespace palvant::desktop
