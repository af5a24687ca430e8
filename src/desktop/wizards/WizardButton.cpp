#include "desktop/wizards/WizardButton.h"

#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr QSize tileSize{400, 312};

WizardButton::WizardButton(const QString &picture, const QString &title, const QString &info)
    : Button("greyButton") {
    setAccessibleName(title);
    setAccessibleDescription(info);
    setFixedSize(sizeHint());
    auto *image = new ImageEX;
    image->setSource(picture);
    image->setFixedSize(dp(theme::touch), dp(theme::touch));
    auto *name = new Label("strong", title);
    auto *description = new Label("muted", info);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(QMargins() + dp(theme::gap));
    column->setSpacing(dp(theme::gapSmall));
    column->addStretch();
    column->addWidget(image, 0, Qt::AlignHCenter);
    for (Label *line : {name, description}) {
        line->setWordWrap(true);
        line->setAlignment(Qt::AlignHCenter | Qt::AlignTop);
        column->addWidget(line);
    }
    column->addStretch();
    for (QWidget *part : std::initializer_list<QWidget *>{image, name, description})
        part->setAttribute(Qt::WA_TransparentForMouseEvents);
}

QSize WizardButton::sizeHint() const {
    return {dp(tileSize.width()), dp(tileSize.height())};
}

} // namespace palvant::desktop
