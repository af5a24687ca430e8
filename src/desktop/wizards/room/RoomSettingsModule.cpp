#include "desktop/wizards/room/RoomSettingsModule.h"

#include "desktop/PopupManager.h"
#include "desktop/wizards/SummaryStep.h"
#include "desktop/wizards/room/ChoiceStep.h"
#include "desktop/wizards/room/LayoutPicture.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/model/ChatSettings.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/model/ConferenceSettings.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/ControlPanelModule.h"

namespace palvant::desktop {

using chat::ChatSettings;
using conference::ConferenceSettings;

static constexpr std::size_t mostLayouts = 3;

static constexpr TextsOf label{"wizards"};

static const controlpanel::ControlPanelModel &model() {
    return *controlpanel::ControlPanelModule::getInstance().model();
}

static ChoiceStep *makeLayouts() {
    auto *step = new ChoiceStep(label("titleLayout"));
    auto layouts = model().systemLayouts();
    layouts.resize(std::min(layouts.size(), mostLayouts));
    for (const auto &layout : layouts)
        step->addChoice(layout->id, layout->lineOfText(), new LayoutPicture(layout));
    if (!layouts.empty())
        step->choose(layouts.front()->id);
    step->explain(label(layouts.empty() ? "noLayouts" : "explainLayout"));
    return step;
}

static ChoiceStep *makeConferenceModeration() {
    auto *step = new ChoiceStep(text("conference", "labelModeration"));
    step->addChoice(ConferenceSettings::PREMODERATION, text("conference", "premoderation"));
    step->explain(label("explainPremoderation"));
    step->addChoice(ConferenceSettings::POSTMODERATION, text("conference", "postmoderation"));
    step->explain(label("explainPostmoderation"));
    step->choose(PVAPI::getConferenceModeration());
    return step;
}

static ChoiceStep *makeChatModeration() {
    auto *step = new ChoiceStep(label("titleChatModeration"));
    step->addChoice(ChatSettings::PREMODERATION, text("chat", "choicePremoderation"));
    step->addChoice(ChatSettings::POSTMODERATION, text("chat", "choicePostmoderation"));
    step->explain(label("explainChatModeration"));
    step->choose(PVAPI::getChatModeration());
    return step;
}

void RoomSettingsModule::showRoomWizard() {
    PopupManager::getInstance().showView([] { return new RoomSettingsModule; }, true);
}

RoomSettingsModule::RoomSettingsModule()
    : Wizard(label("titleRoom"), label("btnSave")), m_layout(makeLayouts()),
      m_conferenseModeration(makeConferenceModeration()), m_chatModeration(makeChatModeration()) {
    const auto choices = [this] {
        return SummaryStep::Choices{{label("titleLayout"), m_layout->label()},
                                    {text("conference", "labelModeration"), m_conferenseModeration->label()},
                                    {label("titleChatModeration"), m_chatModeration->label()}};
    };
    setSteps({m_layout, m_conferenseModeration, m_chatModeration,
              new SummaryStep(label("titleSummary"), label("noteRoom"), choices)});
}

// Sends each setting by itself. If the server refuses one, the others still change.
void RoomSettingsModule::finish() {
    const auto orTell = [](const QString &refusal) {
        return ExtendedResponder{.status = [refusal](const QVariant &) {
            AlertEX::show({.message = label(refusal), .title = label("titleRoom"), .comesByItself = true});
        }};
    };
    if (const auto layout = model().getLayoutById(m_layout->value()))
        PVAPI::chooseLayout(*layout, orTell("layoutRefused"));
    if (const QString mode = m_conferenseModeration->value(); !mode.isNull())
        PVAPI::setConferenceModeration(mode, orTell("conferenceModerationRefused"));
    if (const QString mode = m_chatModeration->value(); !mode.isNull())
        PVAPI::setChatModeration(mode, orTell("chatModerationRefused"));
    close();
}

} // namespace palvant::desktop
