#include "modules/share/views/SimpleAreaView.h"

#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QVBoxLayout>

namespace palvant::share {

SimpleAreaView::SimpleAreaView(const QString &notice, QWidget *parent)
    : QWidget(parent), m_column(new QVBoxLayout(this)) {
    auto *label = new Label("muted", notice);
    label->setWordWrap(true);
    label->setAlignment(Qt::AlignCenter);
    m_column->setContentsMargins(dp(theme::margin), 0, dp(theme::margin), 0);
    m_column->setSpacing(dp(theme::margin));
    m_column->addStretch();
    m_column->addWidget(label);
    m_column->addStretch();
}

void SimpleAreaView::add(QWidget *button) {
    m_column->insertWidget(m_column->count() - 1, button, 0, Qt::AlignCenter);
}

} // namespace palvant::share
