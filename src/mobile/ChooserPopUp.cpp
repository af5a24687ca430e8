#include "mobile/ChooserPopUp.h"

#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QRadioButton>
#include <QScrollArea>

namespace palvant::mobile {

ChooserPopUp::ChooserPopUp(const QString &title)
    : titleDisplay(new Label("title", title)),
      cancelBtn(new Button("greyButton", text("mobile", "defaultCancelLabel"))) {
    setAccessibleName(title);
    auto *rows = new QWidget;
    dataGroup = new QVBoxLayout(rows);
    dataGroup->setContentsMargins(0, 0, 0, 0);
    dataGroup->setSpacing(0);

    auto *column = new QVBoxLayout(this);
    column->setSpacing(dp(theme::gap));
    column->addWidget(titleDisplay);
    column->addWidget(scrollArea(rows), 1);
    column->addWidget(cancelBtn);
    connect(cancelBtn, &QAbstractButton::clicked, this, [this] { close(); });
}

void ChooserPopUp::addText(const QString &text) {
    auto *label = new Label({}, text);
    label->setWordWrap(true);
    dataGroup->addWidget(label);
}

void ChooserPopUp::addRow(const QString &label, bool isCurrent, std::function<void()> chosen) {
    auto *row = new QRadioButton(QString(label).replace('&', "&&"));
    row->setAutoExclusive(false); // two cameras may be on the same side: then both are checked
    row->setChecked(isCurrent);
    row->setMinimumSize(1, dp(theme::touch)); // so that a long name is cut off with an ellipsis
    connect(row, &QAbstractButton::clicked, this, [this, row, chosen] {
        row->setChecked(true);
        chosen();
        close();
    });
    dataGroup->addWidget(row);
}

} // namespace palvant::mobile
