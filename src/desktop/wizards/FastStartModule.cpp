#include "desktop/wizards/FastStartModule.h"

#include "desktop/PopupManager.h"
#include "desktop/wizards/WizardStep.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

namespace palvant::desktop {

static const QString GUIDE = "https://palvant.example/zpv_user_guide.pdf";
static const QString SUPPORT = "https://support.palvant.example/";

namespace {

class Slide final : public WizardStep {
public:
    Slide(const QString &title, const QStringList &pictures, const QStringList &texts) : WizardStep(title) {
        auto *row = new QWidget;
        auto *images = new QHBoxLayout(row);
        images->setContentsMargins(0, 0, 0, 0);
        images->setSpacing(dp(theme::margin));
        for (const QString &picture : pictures) {
            auto *image = new ImageEX;
            image->setSource(picture);
            image->setFixedSize(image->sizeHint());
            images->addWidget(image);
        }
        add(row);
        for (const QString &text : texts)
            add(paragraph(text));
    }

    void addLink(const QString &text, const QString &address) {
        auto *link = new Button("borderlessButton", text);
        link->setPicture("link");
        add(link);
        connect(link, &QAbstractButton::clicked, this, [address] { openWebLink(address); });
    }
};

} // namespace

void FastStartModule::showFastStartWizard() {
    PopupManager::getInstance().showView([] { return new FastStartModule; }, true);
}

FastStartModule::FastStartModule() : Wizard(text("wizards", "titleFastStart"), text("wizards", "btnDone")) {
    const auto make = [](const QString &name, const QStringList &pictures) {
        return new Slide(text("wizards", "slide_" + name), pictures,
                         {text("wizards", "slide_" + name + "_1"), text("wizards", "slide_" + name + "_2")});
    };
    Slide *help = make("people", {"slide_people"});
    help->addLink(text("wizards", "linkGuide"), GUIDE);
    help->addLink(text("wizards", "linkSupport"), SUPPORT);
    setSteps({make("room", {"slide_room"}), make("voice", {"slide_voice", "slide_picture"}),
              make("share", {"slide_share"}), help});
}

} // namespace palvant::desktop
