#pragma once

#include <QSortFilterProxyModel>

namespace palvant::mobile {

// A chat's messages without those that a moderator has hidden. Only moderators, and who wrote them, see
// these.
class ShownMessages final : public QSortFilterProxyModel {
    Q_OBJECT

public:
    explicit ShownMessages(QObject *parent = nullptr);

protected:
    bool filterAcceptsRow(int row, const QModelIndex &parent) const override;
};

} // namespace palvant::mobile
