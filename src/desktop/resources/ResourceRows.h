#pragma once

#include "modules/resources/ResourceModel.h"
#include "platform/widgets/SteadyList.h"

class QCheckBox;

namespace palvant::desktop {

// The room's files and links, a row for each. The row under the mouse, or the one that the keyboard is on,
// has its controls.
class ResourceRows final : public SteadyList {
    Q_OBJECT

public:
    enum Kind {
        All,       // for those who administrate them
        AllChoice, // the same, to choose one
        Shared,    // for everybody
        Choice,    // the same, to choose one
        Picture    // to choose a picture
    };

    // A model of resources, as `ObservableList` and `Columns` are.
    ResourceRows(Kind kind, QAbstractItemModel *model, const QString &name);

    void reset() override;

signals:
    void resourceSelected(const palvant::resources::ResourcePointer &resource);

protected:
    void dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) override;
    void rowsInserted(const QModelIndex &parent, int first, int last) override;
    void keyPressEvent(QKeyEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    bool isOfAll() const { return m_kind == All || m_kind == AllChoice; }
    bool isChoice() const { return m_kind == AllChoice || m_kind == Choice || m_kind == Picture; }
    void addControls();
    void markBusy(int first, int last);
    resources::ResourcePointer resourceAt(const QModelIndex &row) const;
    bool canOpen(const QModelIndex &row) const;
    void open(const QModelIndex &row, const QPoint &globalPoint);
    QPoint middleOf(const QModelIndex &row) const; // on the screen
    void openMenu(const QModelIndex &row, const QPoint &globalPoint);

    const Kind m_kind;
    QCheckBox *const m_shareCheckBox; // whether everybody sees the resource; for administrators
    bool m_canOpenFiles = false;
};

} // namespace palvant::desktop
