#pragma once

#include "lib/records/Columns.h"
#include "modules/userslist/model/UserVO.h"
#include "platform/widgets/desktop/DataGrid.h"

namespace palvant::desktop {

// Participants with their role, what they say without a word, their names and
// devices. The first column has a button in each row, for whatever the view is
// there for; the keyboard presses it by Enter.
class UsersGrid final : public DataGrid {
    Q_OBJECT

public:
    enum Column { ButtonColumn, RoleColumn, EmotionColumn, NameColumn, StatusColumn, HandColumn };

    UsersGrid(const QString &name, const QString &buttonPicture, const QString &buttonTip);

    Columns<userslist::UserVO> *const users;
    void setButtonVisible(bool isVisible);
    void setHandVisible(bool isVisible);

signals:
    // At the button's lower corner, or where the mouse was.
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
    std::shared_ptr<userslist::UserVO> m_current; // while the order changes
    QString m_tipOf; // whose information is shown, or on its way
};

} // namespace palvant::desktop
