#pragma once

#include <QWidget>

namespace palvant {
class Label;
class SteadyList;
} // namespace palvant

namespace palvant::userslist {
class UsersListModel;
}

namespace palvant::mobile {

// The page with the list of participants.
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
    SteadyList *const m_list;
};

} // namespace palvant::mobile
