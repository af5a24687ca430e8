#pragma once

#include "core/modules/BasicModel.h"
#include "lib/texts/LocaleEX.h"
#include "modules/controlpanel/model/DiscussionVO.h"
#include "modules/controlpanel/model/LayoutVO.h"

namespace palvant::controlpanel {

using LayoutPointer = std::shared_ptr<LayoutVO>;
using ViewSettingsPointer = std::shared_ptr<ModuleViewSettingsVO>;

// What belongs to the room as a whole: its discussion, its windows and their saved layouts, and why the
// meeting has ended.
class ControlPanelModel final : public BasicModel {
public:
    static inline const QString ASYNCHRONIZATION = "asynchronization";
    static inline const QString CONNECTION_CLOSE = "connectionClose";

    // The modules work on the models in this discussion, as long as the program runs.
    const std::shared_ptr<DiscussionVO> currentDiscussion = std::make_shared<DiscussionVO>();
    // Further discussions. No server has sent any so far.
    std::vector<std::shared_ptr<DiscussionVO>> discussionsList;

    // Whether all participants arrange the windows for themselves.
    Field<bool> asynchronization{this, "asynchronization"};
    Field<QString> logo{this, "logo"}; // the address of a picture; a null text if there is no logo
    Field<QString> title{this, "title"};
    Field<QString> webAddress{this, "webAddress"}; // requests to it test the quality of the connection
    // Why the connection closes. This is the end of the keys of two texts: "header_..." and "mess_...".
    Field<QString> disconnectMessage{this, "disconnectMessage", CONNECTION_CLOSE};

    Field<bool> isWizardsShow{this, "isWizardsShow"}; // whether the choice of wizards is open

    const std::shared_ptr<ViewSettingsList> viewsSettingsList = std::make_shared<ViewSettingsList>();
    ObservableList<LayoutVO> layouts;
    std::vector<LayoutPointer> systemLayouts() const { return layoutsOf(true); }
    std::vector<LayoutPointer> userLayouts() const { return layoutsOf(false); }

    // The languages to choose from.
    ObservableList<LocaleEX> locales;

    void setSettings(const QString &name, const QString &value);
    // If it is a share window, its content is removed from the ShareModel, too.
    void removeView(const ViewSettingsPointer &view);

    // If nothing is found, these return a null pointer, or the index -1.
    ViewSettingsPointer getModuleViewByUID(const QString &uid) const;
    ViewSettingsPointer getModuleViewByModelId(const QString &modelId) const;
    ViewSettingsPointer getViewSettingsByName(const QString &name) const;
    LayoutPointer getLayoutById(const QString &id) const;
    int getLayoutIndexById(const QString &id) const;
    int getUserLayoutIndexById(const QString &id) const;
    // The layout's index among the participant's own layouts, and their number.
    std::pair<int, int> getLayoutPosition(const QString &id) const;
    std::shared_ptr<DiscussionVO> getDiscussionById(int id) const;
    std::shared_ptr<DiscussionVO> getDiscussionByChatId(const QString &chatId) const;
    std::shared_ptr<DiscussionVO> getDiscussionByShareWindowId(const QString &windowId) const;

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

private:
    std::shared_ptr<DiscussionVO> findDiscussion(const std::function<bool(const DiscussionVO &)> &test) const;
    std::vector<LayoutPointer> layoutsOf(bool system) const;
};

} // namespace palvant::controlpanel
