#pragma once

#include "lib/records/Columns.h"
#include "modules/userslist/model/UserVO.h"

#include <QStyledItemDelegate>

namespace palvant::desktop {

// Paints the cells of a list of participants. Columns without a kind are texts.
class UserCell : public QStyledItemDelegate {
    Q_OBJECT

public:
    enum Kind { Text, Name, Role, Emotion, Devices, Hand, Button };

    UserCell(const QList<Kind> &columns, QObject *parent, const QString &buttonPicture = {});

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override;

    // The width of a column with pictures.
    static int widthOf(Kind kind);
    // Adds a column of this kind to the model.
    static void addColumn(Columns<userslist::UserVO> &users, Kind kind);
    // The tip for the device at this point of a cell, and the place of the device's picture.
    static std::pair<QString, QRect> deviceAt(const userslist::UserVO &user, const QRect &cell,
                                              const QPoint &point, Qt::LayoutDirection direction);

protected:
    void initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const override;
    Kind kindOf(const QModelIndex &index) const { return m_columns.value(index.column(), Text); }
    static std::shared_ptr<userslist::UserVO> userAt(const QModelIndex &index);

private:
    // The style names of the raised hand and of the emotion. They are drawn after the name if the list shows
    // no column for them.
    QStringList signsByName(const userslist::UserVO &user, const QWidget *list) const;
    void drawSigns(QPainter *painter, const QStyleOptionViewItem &option, const QModelIndex &index) const;

    const QList<Kind> m_columns;
    const QString m_button;
};

} // namespace palvant::desktop
