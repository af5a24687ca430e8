#pragma once

#include "lib/records/Columns.h"
#include "modules/userslist/model/UserVO.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

// A list of participants with their role, emotion, name, devices and raised hand. The first column has a
// button in each row, and the view decides what it does. The Enter key presses the button of the current row.
class UsersGrid final : public DataGrid {
    Q_OBJECT

public:
    enum Column { ButtonColumn, RoleColumn, EmotionColumn, NameColumn, StatusColumn, HandColumn };

    UsersGrid(const QString &name, const QString &buttonPicture, const QString &buttonTip);

    Columns<userslist::UserVO> *const users;
    void setButtonVisible(bool isVisible);
    void setHandVisible(bool isVisible);

signals:
    // `at` is the place for a menu: the lower corner of the button, or the place of a right click.
    void buttonPressed(const std::shared_ptr<palvant::userslist::UserVO> &user, const QPoint &at);

protected:
    void contextMenuEvent(QContextMenuEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    bool viewportEvent(QEvent *event) override;

private:
    void chooseColumns();
    void press(const QModelIndex &index, const QPoint &at = {});
    void showTip(const QPoint &point);
    void showUserInfo(const std::shared_ptr<userslist::UserVO> &user, const QPoint &point);

    bool m_hasHandColumn = true;
    std::shared_ptr<userslist::UserVO> m_current; // who was in the current row before the list changed
    QString m_tipOf; // the id of the participant whose tip is shown or was asked for
};

} // namespace palvant::desktop
