#pragma once

#include <QPoint>

#include <functional>

class QWidget;

namespace palvant::share {
class ShareWindowVO;
}

namespace palvant::desktop {

// The label of the selected area, or a general name if the window has none.
QString titleOf(const share::ShareWindowVO &window);

// Opens a menu at this point of the screen, in which the participant chooses a share window. If all windows
// are empty, there is no menu, and the first one is chosen.
void openShareWindowMenu(QWidget *parent, const QPoint &point,
                         const std::function<void(const QString &windowId)> &chosen);

} // namespace palvant::desktop
