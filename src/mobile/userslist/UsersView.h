#pragma once

#include <QWidget>

class QListView;

namespace palvant {
class Label;
}

namespace palvant::userslist {
class UsersListModel;
}

namespace palvant::mobile {

// Who is in the room, and what everybody is doing.
class UsersView final : public QWidget {
    Q_OBJECT

public:
    explicit UsersView(QWidget *parent = nullptr);

    Label *const titleLabel;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void setTexts();
    void showTotal();
    void placeColumns();

    userslist::UsersListModel &m_model;
    Label *const m_total;
    QListView *const m_list;
};

} // namespace palvant::mobile
