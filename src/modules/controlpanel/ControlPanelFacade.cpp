#include "modules/controlpanel/ControlPanelFacade.h"

#include "modules/controlpanel/ControlPanelModule.h"

namespace palvant {

using namespace controlpanel;

namespace {

ControlPanelController &controller() {
    return *ControlPanelModule::getInstance().controller();
}

ControlPanelModel &model() {
    return *ControlPanelModule::getInstance().model();
}

} // namespace

bool PVAPI::controlPanelSetFinishMessage(const QString &key) {
    return controller().setFinishMessage(key);
}

void PVAPI::controlPanelLeaveConference() {
    controller().leaveConference();
}

void PVAPI::getRoomInfo(const std::function<void(const std::shared_ptr<RoomDataVO> &)> &callback) {
    controller().getRoomInfo(callback);
}

void PVAPI::setParam(const QString &name, const QString &value) {
    controller().setParam(name, value);
}

void PVAPI::changeViewSettingsOnServer(const ModuleViewSettingsVO &view) {
    controller().viewSettingsChangedOnServer(view);
}

void PVAPI::changeDepthOnServer(const QString &uid) {
    controller().changeDepthOnServer(uid);
}

void PVAPI::controlPanelSetViewHidden(ModuleViewSettingsVO &view, bool hidden) {
    controller().setViewHidden(view, hidden);
}

ViewSettingsPointer PVAPI::controlPanelGetViewSettingsByModelId(const QString &id) {
    return model().getModuleViewByModelId(id);
}

ViewSettingsPointer PVAPI::controlPanelGetViewSettingsByName(const QString &name) {
    return model().getViewSettingsByName(name);
}

void PVAPI::saveNewLayout(const QString &name) {
    controller().saveNewLayout(name);
}

void PVAPI::deleteLayout(const LayoutVO &layout) {
    controller().deleteLayout(layout);
}

void PVAPI::updateLayout(const LayoutPointer &renamed) {
    controller().updateLayout(renamed);
}

void PVAPI::moveLayoutUp(const LayoutVO &layout) {
    controller().moveLayoutUp(layout);
}

void PVAPI::moveLayoutDown(const LayoutVO &layout) {
    controller().moveLayoutDown(layout);
}

void PVAPI::chooseLayout(const LayoutVO &layout, const ExtendedResponder &responder) {
    controller().chooseLayout(layout, responder);
}

DiscussionVO &ModelsFacade::getCurrentDiscussion() {
    return *model().currentDiscussion;
}

std::shared_ptr<DiscussionVO> ModelsFacade::getDiscussionById(int id) {
    return model().getDiscussionById(id);
}

std::shared_ptr<DiscussionVO> ModelsFacade::getDiscussionByChatId(const QString &chatId) {
    return model().getDiscussionByChatId(chatId);
}

std::shared_ptr<DiscussionVO> ModelsFacade::getDiscussionByShareWindowId(const QString &windowId) {
    return model().getDiscussionByShareWindowId(windowId);
}

ViewSettingsList &ModelsFacade::getViewsSettingsList() {
    return *model().viewsSettingsList;
}

ViewSettingsPointer ModelsFacade::getViewSettingsByModelId(const QString &id) {
    return model().getModuleViewByModelId(id);
}

std::pair<int, int> ModelsFacade::getLayoutPosition(const QString &id) {
    return model().getLayoutPosition(id);
}

} // namespace palvant
