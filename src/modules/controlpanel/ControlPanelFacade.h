#pragma once

#include "core/connection/ExtendedResponder.h"
#include "lib/records/ObservableList.h"

namespace palvant {

namespace controlpanel {
class LayoutVO;
class ModuleViewSettingsVO;
class RoomDataVO;
struct DiscussionVO;
} // namespace controlpanel

namespace PVAPI {

// Ends the meeting for this participant: keeps why, and closes the connection to the room. False when there
// was none.
bool controlPanelSetFinishMessage(const QString &key);
// Tells the server, which ends the connection.
void controlPanelLeaveConference();

// None when the server has no answer.
void getRoomInfo(const std::function<void(const std::shared_ptr<controlpanel::RoomDataVO> &)> &callback);
// Of the room, for everybody.
void setParam(const QString &name = "", const QString &value = "");

// What a participant does with a window, for the server to know.
void changeViewSettingsOnServer(const controlpanel::ModuleViewSettingsVO &view);
void changeDepthOnServer(const QString &uid);
std::shared_ptr<controlpanel::ModuleViewSettingsVO> controlPanelGetViewSettingsByModelId(const QString &id);
std::shared_ptr<controlpanel::ModuleViewSettingsVO> controlPanelGetViewSettingsByName(const QString &name);

// Arrangements of all windows. What is held changes once the server has agreed.
void saveNewLayout(const QString &name);
void deleteLayout(const controlpanel::LayoutVO &layout);
void updateLayout(const std::shared_ptr<controlpanel::LayoutVO> &renamed); // a clone
void moveLayoutUp(const controlpanel::LayoutVO &layout);
void moveLayoutDown(const controlpanel::LayoutVO &layout);
void chooseLayout(const controlpanel::LayoutVO &layout, const ExtendedResponder &responder = {});

} // namespace PVAPI

namespace ModelsFacade {

controlpanel::DiscussionVO &getCurrentDiscussion();
std::shared_ptr<controlpanel::DiscussionVO> getDiscussionById(int id);
std::shared_ptr<controlpanel::DiscussionVO> getDiscussionByChatId(const QString &chatId);
std::shared_ptr<controlpanel::DiscussionVO> getDiscussionByShareWindowId(const QString &windowId);
ObservableList<controlpanel::ModuleViewSettingsVO> &getViewsSettingsList();
std::shared_ptr<controlpanel::ModuleViewSettingsVO> getViewSettingsByModelId(const QString &id);
// Its place among the participant's own layouts, or -1, and how many these are.
std::pair<int, int> getLayoutPosition(const QString &id);

} // namespace ModelsFacade

} // namespace palvant
