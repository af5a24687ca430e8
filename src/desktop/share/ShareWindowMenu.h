#pragma once

#include <QPoint>

#include <functional>

class QWidget;

namespace palvant::share {
class ShareWindowVO;
}

namespace palvant::desktop {

// What the window shows. A window without tabs has a name, too.
QString titleOf(const share::ShareWindowVO &window);

// Asks at that point of the screen in which of the share windows something is to appear. Where none of them
// has a tab, it is the first.
void openShareWindowMenu(QWidget *parent, const QPoint &point,
                         const std::function<void(const QString &windowId)> &chosen);

} // namespace palvant::desktop
