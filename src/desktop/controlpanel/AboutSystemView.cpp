#include "desktop/controlpanel/AboutSystemView.h"

#include "core/Const.h"
#include "lib/texts/Resource.h"
#include "platform/device/Device.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

#include <QVBoxLayout>

namespace palvant::desktop {

static constexpr QSize usualSize{440, 242};

static constexpr TextsOf label{"controlpanel"};

AboutSystemView::AboutSystemView() : PopupGroupExtended(label("titleAboutSystem")) {
    resize(usualSize);
    const QString site = label("systemSite");
    auto *link = new Button("borderlessButton", site);
    auto *okButton = new Button("greenButton", label("btnOk"));
    auto *content = new QWidget;
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(new Label("strong", "Palvant"));
    column->addWidget(new Label({}, label("systemPurpose")));
    column->addWidget(new Label("muted", label("systemVersion", {Const::VERSION})));
    column->addWidget(new Label("muted", Device::instance().systemName() + ", Qt " + qVersion()));
    column->addWidget(link, 0, Qt::AlignLeft);
    column->addStretch();
    column->addWidget(okButton, 0, Qt::AlignRight);
    setContent(content);
    setMainButton(okButton);
    connect(link, &QAbstractButton::clicked, this, [site] { openWebLink(site); });
    connect(okButton, &QAbstractButton::clicked, this, &AboutSystemView::closeView);
}

} // namespace palvant::desktop
