#include "platform/widgets/desktop/RowControls.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

RowControls::RowControls(QAbstractItemView *view, Place place)
    : Panel("tip", view->viewport()), m_view(view), m_place(std::move(place)) {
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(dp(theme::line), 0, dp(theme::line), 0);
    row->setSpacing(0);
    row->addStretch();
    hide();
    view->setMouseTracking(true);
    view->viewport()->installEventFilter(this);
    view->installEventFilter(this);
    connect(view, &QAbstractItemView::entered, this, &RowControls::setRow);
    // The current row also changes when a row is removed, even if the keyboard is not in the list.
    connect(view->selectionModel(), &QItemSelectionModel::currentChanged, this,
            [this](const QModelIndex &row) {
                if (m_view->hasFocus())
                    setRow(row);
            });
}

void RowControls::add(QWidget *control) {
    control->setFocusPolicy(Qt::NoFocus); // by keyboard, the menu of the row does the same
    layout()->addWidget(control);
}

void RowControls::setRow(const QModelIndex &row) {
    m_row = row;
    m_commit.mark();
}

bool RowControls::isForKeys() const {
    return m_view->hasFocus() && m_view->window()->testAttribute(Qt::WA_KeyboardFocusChange);
}

void RowControls::follow() {
    setVisible(m_row.isValid());
    if (!m_row.isValid())
        return;
    emit shown(m_row);
    const QRect place = m_place ? m_place(m_row) : m_view->visualRect(m_row);
    QRect own(QPoint(), sizeHint());
    if (m_place)
        own.setWidth(std::max(own.width(), place.width()));
    own.moveCenter(place.center());
    own.moveRight(place.right());
    setGeometry(own);
}

// When a row moves or changes, the list is painted again, and the controls follow the row.
bool RowControls::eventFilter(QObject *object, QEvent *event) {
    const bool hasMoved = event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut;
    if (object == m_view->viewport() && event->type() == QEvent::Paint)
        follow();
    else if (event->type() == QEvent::Leave || (hasMoved && !m_view->viewport()->underMouse()))
        setRow(isForKeys() ? m_view->currentIndex() : QModelIndex());
    return false;
}

} // namespace palvant
