#include "modules/controlpanel/ControlPanelModel.h"

namespace palvant::controlpanel {

void ControlPanelModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    logo = param("logo");
    webAddress = param("webAddress");
    // The values of the room before must not stay, since the server may not send these.
    disconnectMessage = CONNECTION_CLOSE;
    asynchronization = false;
}

// The windows stay until the next room sends its own ones.
void ControlPanelModel::clearModel() {
    BasicModel::clearModel();
    layouts.clear();
}

void ControlPanelModel::setSettings(const QString &name, const QString &value) {
    if (name == ASYNCHRONIZATION)
        asynchronization = value == "true";
}

void ControlPanelModel::removeView(const ViewSettingsPointer &view) {
    if (viewsSettingsList->remove(view))
        currentDiscussion->shareModel->removeWindowById(view->modelId);
}

ViewSettingsPointer ControlPanelModel::getModuleViewByUID(const QString &uid) const {
    return viewsSettingsList->find([&](const ModuleViewSettingsVO &view) { return view.uid == uid; });
}

ViewSettingsPointer ControlPanelModel::getModuleViewByModelId(const QString &modelId) const {
    return viewsSettingsList->find([&](const ModuleViewSettingsVO &view) { return view.modelId == modelId; });
}

ViewSettingsPointer ControlPanelModel::getViewSettingsByName(const QString &name) const {
    return viewsSettingsList->find([&](const ModuleViewSettingsVO &view) { return view.name == name; });
}

std::vector<LayoutPointer> ControlPanelModel::layoutsOf(bool system) const {
    std::vector<LayoutPointer> found;
    for (const LayoutPointer &layout : layouts) {
        if (layout->isSystem == system)
            found.push_back(layout);
    }
    return found;
}

LayoutPointer ControlPanelModel::getLayoutById(const QString &id) const {
    return layouts.find([&](const LayoutVO &layout) { return layout.id == id; });
}

int ControlPanelModel::getLayoutIndexById(const QString &id) const {
    return int(layouts.indexOf(getLayoutById(id)));
}

std::pair<int, int> ControlPanelModel::getLayoutPosition(const QString &id) const {
    const std::vector<LayoutPointer> own = userLayouts();
    const auto found =
        std::ranges::find_if(own, [&](const LayoutPointer &layout) { return layout->id == id; });
    return {found == own.end() ? -1 : int(found - own.begin()), int(own.size())};
}

int ControlPanelModel::getUserLayoutIndexById(const QString &id) const {
    return getLayoutPosition(id).first;
}

std::shared_ptr<DiscussionVO>
ControlPanelModel::findDiscussion(const std::function<bool(const DiscussionVO &)> &test) const {
    const auto found = std::ranges::find_if(discussionsList, [&](const auto &one) { return test(*one); });
    return found == discussionsList.end() ? nullptr : *found;
}

std::shared_ptr<DiscussionVO> ControlPanelModel::getDiscussionById(int id) const {
    return findDiscussion([&](const DiscussionVO &one) { return one.id == id; });
}

std::shared_ptr<DiscussionVO> ControlPanelModel::getDiscussionByChatId(const QString &chatId) const {
    return findDiscussion(
        [&](const DiscussionVO &one) { return one.chatModel->getChatById(chatId) != nullptr; });
}

std::shared_ptr<DiscussionVO> ControlPanelModel::getDiscussionByShareWindowId(const QString &windowId) const {
    return findDiscussion(
        [&](const DiscussionVO &one) { return one.shareModel->getShareWindowById(windowId) != nullptr; });
}

} // namespace palvant::controlpanel
