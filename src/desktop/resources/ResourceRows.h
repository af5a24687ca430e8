#pragma once

#include "modules/resources/ResourceModel.h"
#include "platform/widgets/SteadyList.h"

class QCheckBox;

namespace palvant::desktop {

// A list of the room's files and links. The row under the mouse, or the row that has the keyboard focus,
// shows its buttons.
class ResourceRows final : public SteadyList {
    Q_OBJECT

public:
    enum Kind {
        All,       // all resources, for administrators
        AllChoice, // all resources, to choose one
        Shared,    // the shared resources, for everybody
        Choice,    // the shared resources, to choose one
        Picture    // the pictures, to choose one
    };

    // The model is an ObservableList of resources, or Columns over one.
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
    // Whether everybody sees the resource. Null in lists that aren't for administrators.
    QCheckBox *const m_shareCheckBox;
    bool m_canOpenFiles = false;
};

} // namespace palvant::desktop
