#pragma once

#include "support/User.h"

#include <QListView>

namespace palvant::test {

// What a participant who may share content does on the first tab of the phone.

// Swipes to the next page, in one move: a swipe that takes long only moves the page.
inline void swipe(QWidget &window) {
    QWindow *screen = window.windowHandle();
    QTest::mousePress(screen, Qt::LeftButton, {}, {400, 200});
    QTest::mouseMove(screen, {200, 200});
    QTest::mouseRelease(screen, Qt::LeftButton, {}, {200, 200});
}

// Presses the manage button and one of its entries. If the entry opens a list, also presses the choice there.
inline bool manage(User &user, const QString &what, const QString &choice = {}) {
    if (!user.press("Choose what everyone sees") || !user.press(what))
        return false;
    auto *list = static_cast<QListView *>(user.find(what));
    if (!list)
        return choice.isEmpty();
    const auto rows = list->model()->match(list->model()->index(0, 0), Qt::DisplayRole, choice);
    if (rows.isEmpty())
        return false;
    tap(list->viewport(), list->visualRect(rows.first()).center());
    return true;
}

inline bool goToPage(User &user, const QString &counter, int page) {
    auto *list = user.press(counter) ? static_cast<QListView *>(user.find("Go to page")) : nullptr;
    if (list)
        tap(list->viewport(), list->visualRect(list->model()->index(page - 1, 0)).center());
    return list != nullptr;
}

} // namespace palvant::test
