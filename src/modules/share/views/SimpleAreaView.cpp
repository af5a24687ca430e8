#include "modules/share/views/SimpleAreaView.h"

#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::share {

SimpleAreaView::SimpleAreaView(const QString &notice, QWidget *parent) : QWidget(parent) {
    auto *label = new Label("muted", notice);
    label->setWordWrap(true);
    label->setAlignment(Qt::AlignCenter);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(theme::margin), 0, dp(theme::margin), 0);
    column->addWidget(label);
}

} // namespace palvant::share
