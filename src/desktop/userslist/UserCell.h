#pragma once

#include "lib/records/Columns.h"
#include "modules/userslist/model/UserVO.h"

#include <QStyledItemDelegate>

namespace palvant::desktop {

// Paints what a list with columns tells of participants. Each column has its
// kind; those beyond are texts.
class UserCell : public QStyledItemDelegate {
    Q_OBJECT

public:
    enum Kind { Text, Name, Role, Emotion, Devices, Hand, Button };

    UserCell(const QList<Kind> &columns, QObject *parent, const QString &buttonPicture = {});

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;

    // Widths of the columns with pictures.
    static int widthOf(Kind kind);
    // Adds the column that is painted as its kind says.
    static void addColumn(Columns<userslist::UserVO> &users, Kind kind);
    // The hint of the device at that point of a cell, and the place for which it
    // holds.
    static std::pair<QString, QRect> deviceAt(const userslist::UserVO &user, const QRect &cell,
                                              const QPoint &point, Qt::LayoutDirection direction);

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override;
    Kind kindOf(const QModelIndex &index) const { return m_columns.value(index.column(), Text); }
    static std::shared_ptr<userslist::UserVO> userAt(const QModelIndex &index);

private:
    // The styles of what a participant says without a word, as far as the list shows no column for it. They
    // stand behind the name.
    QStringList signsByName(const userslist::UserVO &user, const QWidget *list) const;
    void drawSigns(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const;

    const QList<Kind> m_columns;
    const QString m_button;
};

} // namespace palvant::desktop
