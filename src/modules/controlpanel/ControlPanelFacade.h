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

// Ends the meeting for this participant: keeps the reason, and closes the connection to the room. Returns
// false if there was no connection to close.
bool controlPanelSetFinishMessage(const QString &key);
// Tells the server that the participant leaves. The server then closes the connection.
void controlPanelLeaveConference();

// The callback gets a null pointer if the server doesn't answer.
void getRoomInfo(const std::function<void(const std::shared_ptr<controlpanel::RoomDataVO> &)> &callback);
// Changes a setting of the room, for all participants.
void setParam(const QString &name = "", const QString &value = "");

// Tell the server that the participant has changed a window, or brought it to the front.
void changeViewSettingsOnServer(const controlpanel::ModuleViewSettingsVO &view);
void changeDepthOnServer(const QString &uid);
// Shows a window to everybody, in front of the others, or hides it.
void controlPanelSetViewHidden(controlpanel::ModuleViewSettingsVO &view, bool hidden);
std::shared_ptr<controlpanel::ModuleViewSettingsVO> controlPanelGetViewSettingsByModelId(const QString &id);
std::shared_ptr<controlpanel::ModuleViewSettingsVO> controlPanelGetViewSettingsByName(const QString &name);

// Saved arrangements of all windows. They change here only after the server has answered.
void saveNewLayout(const QString &name);
void deleteLayout(const controlpanel::LayoutVO &layout);
void updateLayout(const std::shared_ptr<controlpanel::LayoutVO> &renamed); // takes a clone with the new name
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
// The layout's index among the participant's own layouts (-1 if it isn't there), and their number.
std::pair<int, int> getLayoutPosition(const QString &id);

} // namespace ModelsFacade

} // namespace palvant
