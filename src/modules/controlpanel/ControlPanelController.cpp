#include "modules/controlpanel/ControlPanelController.h"

#include "core/Const.h"
#include "core/PVAPI.h"
#include "core/PlayerType.h"
#include "core/events/SystemEvent.h"
#include "core/modules/ModulesNames.h"
#include "lib/texts/FlexLocalizer.h"
#include "lib/utils/ArrayUtilities.h"
#include "lib/utils/Utils.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"
#include "platform/rtmp/Connection.h"

namespace palvant::controlpanel {

ControlPanelController::ControlPanelController()
    : Controller(ModulesNames::CONTROL_PANEL,
                 "org.zelvora.palvant.modules.controlpanel.ControlPanelController",
                 std::make_shared<ControlPanelModel>()) {
    callback("setViewSettings", &ControlPanelController::setViewSettings);
    callback("createViews", &ControlPanelController::createViews);
    callback("updateViewSettings", &ControlPanelController::updateViewSettings);
    callback("removeViews", &ControlPanelController::removeViews);
    callback("setActiveViewSettings", &ControlPanelController::setActiveViewSettings);
    callback("choseStandartLayout", &ControlPanelController::nothingToDo);
    callback("changeSettingsParameter", &ControlPanelController::changeSettingsParameter);
    callback("setLogo", &ControlPanelController::setLogo);
    callback("setRoomName", &ControlPanelController::setRoomName);
    callback("setFinishMessage", &ControlPanelController::setFinishMessage);
    callback("saveClientLogs", &ControlPanelController::saveClientLogs);
}

void ControlPanelController::getData() {
    requestRecords("getViewSettings", {}, [this](ParamsReader &in) { setViewSettings(in.paramsList()); });
    switch (PlayerType::type()) {
    case PlayerType::WEB:
        requestRecords("getUserLayouts", {},
                       [this](ParamsReader &in) { model()->layouts.append(in.readArray<LayoutVO>()); });
        remoteCall("getSettingsParameter", {ControlPanelModel::ASYNCHRONIZATION},
                   [this](const QVariant &value) {
                       changeSettingsParameter(ControlPanelModel::ASYNCHRONIZATION, value.toString());
                   });
        remoteCall("getLogo", {}, [this](const QVariant &address) { setLogo(address.toString()); });
        break;
    case PlayerType::ONLINE_REPLAY:
    case PlayerType::OFFLINE_REPLAY:
        if (model()->locales.isEmpty())
            getLocales();
        break;
    case PlayerType::MOBILE:
    case PlayerType::SERVER_RECORD:
        break;
    }
}

// --- The end of the meeting

bool ControlPanelController::setFinishMessage(const QString &key) {
    model()->disconnectMessage = key;
    rtmp::Connection *connection = PVAPI::getNetConnection();
    if (!connection || PlayerType::isReplay())
        return false;
    connection->close();
    PVAPI::setNetConnection(nullptr);
    return true;
}

void ControlPanelController::leaveConference() {
    remoteCall("leaveConference");
}

// --- The room

void ControlPanelController::getRoomInfo(
    const std::function<void(const std::shared_ptr<RoomDataVO> &)> &callback) {
    requestSecretRecords(
        "getRoomInfo", {}, [callback](ParamsReader &in) { callback(in.readObject<RoomDataVO>()); },
        [callback](const QVariant &) { callback(nullptr); });
}

void ControlPanelController::setParam(const QString &name, const QString &value) {
    remoteCall("setSettingsParameter", {name, value});
    // From now on all participants have the same windows: those of this participant.
    if (name == ControlPanelModel::ASYNCHRONIZATION && value == "false")
        remoteCall("setViewSettings", {toArgument(*model()->viewsSettingsList)});
}

void ControlPanelController::changeSettingsParameter(const QString &name, const QString &value) {
    model()->setSettings(name, value);
}

void ControlPanelController::setLogo(const QString &address) {
    model()->logo = address;
}

void ControlPanelController::setRoomName(const QString &title) {
    model()->title = title;
}

void ControlPanelController::connectionSuccess(const ConnectionEvent &) {
    m_ownInFront.clear();
    if (PlayerType::isOnline())
        getLocales();
}

void ControlPanelController::connectionClosed(const ConnectionEvent &) {
    PVAPI::stopBothStreams();
}

void ControlPanelController::getLocales() {
    model()->locales.clear();
    for (const LocalePointer &locale : FlexLocalizer::instance().localesList)
        model()->locales.append(locale);
}

void ControlPanelController::saveClientLogs() {
    if (!PlayerType::isDesktopReplay()) // a recorded call must not send the log of this computer
        SystemEvent(SystemEvent::SAVE_ROOM_LOGS).dispatch();
}

void ControlPanelController::nothingToDo(const QString &) {}

// --- Windows

void ControlPanelController::setViewSettings(const QVariantList &values) {
    const auto views = ParamsReader(values).readArray<ModuleViewSettingsVO>();
    ViewSettingsList &held = *model()->viewsSettingsList;
    for (qsizetype i = held.size() - 1; i >= 0; --i) {
        if (std::ranges::none_of(views, [&](const auto &view) { return view->uid == held.at(i)->uid; }))
            model()->removeView(held.at(i));
    }
    applyViews(views);
    model()->initializeComplete();
}

void ControlPanelController::checkAllViewCreated() {
    if (std::ranges::all_of(*model()->viewsSettingsList,
                            [](const ViewSettingsPointer &view) { return view->isCreated(); }))
        PVAPI::allViewCreated();
}

void ControlPanelController::createViews(const QVariantList &values) {
    applyViews(ParamsReader(values).readArray<ModuleViewSettingsVO>());
}

void ControlPanelController::applyViews(const std::vector<ViewSettingsPointer> &views) {
    for (const ViewSettingsPointer &view : views) {
        if (const ViewSettingsPointer held = model()->getModuleViewByUID(view->uid)) {
            held->updateParam(*view);
            toFront(view->uid);
        } else {
            model()->viewsSettingsList->append(view);
        }
    }
}

void ControlPanelController::updateViewSettings(const QVariantList &values) {
    const auto view = ParamsReader(values).readObject<ModuleViewSettingsVO>();
    const ViewSettingsPointer held = model()->getModuleViewByUID(view->uid);
    if (!held) {
        log.error("Can't find window with id {0}", view->uid());
        return logOnServer("[CLIENT_ERROR] There was an error while application trying to update window with "
                           "id={0}. No such window exists.",
                           {view->uid()});
    }
    held->updateParam(*view);
    toFront(view->uid);
}

void ControlPanelController::setActiveViewSettings(const QString &uid) {
    toFront(uid);
}

// A window that somebody changes comes to the front, for all participants in the order in which the server
// tells them. It will tell this participant's own latest changes after this one, so they stay on top.
void ControlPanelController::toFront(const QString &uid) {
    m_ownInFront.removeOne(uid);
    emit depthChanged(uid);
    for (const QString &own : m_ownInFront) {
        if (model()->getModuleViewByUID(own))
            emit depthChanged(own);
    }
}

void ControlPanelController::removeViews(const QVariantList &uids) {
    for (const QString &uid : toTexts(uids))
        model()->removeView(model()->getModuleViewByUID(uid));
}

bool ControlPanelController::isReported(const QString &viewName) const {
    return PlayerType::isWeb() && (!model()->asynchronization || viewName == Const::POLL_VIEW);
}

void ControlPanelController::viewSettingsChangedOnServer(const ModuleViewSettingsVO &view) {
    const ViewSettingsPointer held = model()->getModuleViewByUID(view.uid);
    if (!held || !isReported(view.name)) // a menu for a window can stay open after the window has gone
        return;
    sendChange("updateViewSettings", {toArgument(view)}, held, sentToFront(view.uid));
}

void ControlPanelController::changeDepthOnServer(const QString &uid) {
    const ViewSettingsPointer view = model()->getModuleViewByUID(uid);
    if (isReported(view ? view->name() : QString()))
        sendChange("setActiveViewSettings", {uid}, sentToFront(uid));
}

void ControlPanelController::setViewHidden(ModuleViewSettingsVO &view, bool hidden) {
    view.hidden.change(hidden);
    viewSettingsChangedOnServer(view);
    if (!hidden)
        view.toFront = true; // the window itself tells the server that it is in front
}

std::function<void(bool)> ControlPanelController::sentToFront(const QString &uid) {
    m_ownInFront.append(uid);
    return [this, uid](bool) { m_ownInFront.removeOne(uid); };
}

// --- Layouts

void ControlPanelController::saveNewLayout(const QString &name) {
    const auto layout = std::make_shared<LayoutVO>();
    layout->id = Utils::newId();
    layout->name = name;
    layout->viewSettings = model()->viewsSettingsList;
    remoteCall("saveNewLayout", {toArgument(*layout)}, [this, layout](const QVariant &) {
        // The layout gets copies of the windows' records, since the records go on changing.
        ParamsReader copy(toArgument(*layout).toList());
        model()->layouts.append(copy.readObject<LayoutVO>());
    });
}

void ControlPanelController::deleteLayout(const LayoutVO &layout) {
    remoteCall("removeLayout", {layout.id()}, [this, id = layout.id()](const QVariant &) {
        model()->layouts.remove(model()->getLayoutById(id));
    });
}

void ControlPanelController::updateLayout(const LayoutPointer &renamed) {
    remoteCall("renameLayout", {renamed->id(), renamed->name()}, [this, renamed](const QVariant &) {
        if (const LayoutPointer layout = model()->getLayoutById(renamed->id))
            layout->update(*renamed);
    });
}

void ControlPanelController::moveLayout(const LayoutVO &layout, int step) {
    const std::vector<LayoutPointer> own = model()->userLayouts();
    const int index = model()->getUserLayoutIndexById(layout.id);
    const int neighbour = index + step;
    if (index < 0 || neighbour < 0 || neighbour >= int(own.size()))
        return;
    const QString first = layout.id;
    const QString second = own[std::size_t(neighbour)]->id;
    remoteCall("swapLayouts", {first, second}, [this, first, second](const QVariant &) {
        const int i = model()->getLayoutIndexById(first);
        const int j = model()->getLayoutIndexById(second);
        if (i >= 0 && j >= 0)
            ArrayUtilities::swapElementsInArrayCollection(model()->layouts, i, j);
    });
}

void ControlPanelController::chooseLayout(const LayoutVO &layout, const ExtendedResponder &responder) {
    remoteCall("chooseLayout", {layout.id()}, responder.result, responder.status);
}

} // namespace palvant::controlpanel
