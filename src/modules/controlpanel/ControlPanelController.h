#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/controlpanel/ControlPanelModel.h"
#include "modules/controlpanel/model/RoomDataVO.h"

namespace palvant::controlpanel {

// Keeps the room's windows, layouts and title the same as on the server, and ends the meeting.
class ControlPanelController final : public Controller<ControlPanelModel> {
    Q_OBJECT

public:
    ControlPanelController();

    void getData() override;

    // Keeps the reason why the meeting ends, and closes the connection to the room. Returns false if there
    // was no connection to close. In a replay, only the reason is kept.
    bool setFinishMessage(const QString &key);
    // Tells the server that the participant leaves. The server then closes the connection.
    void leaveConference();

    // The callback gets a null pointer if the server doesn't answer.
    void getRoomInfo(const std::function<void(const std::shared_ptr<RoomDataVO> &)> &callback);
    void setParam(const QString &name, const QString &value);

    // Call these when the participant has changed a window or brought it to the front. The server is told,
    // unless all participants arrange the windows for themselves. The poll window is always the same for all.
    void viewSettingsChangedOnServer(const ModuleViewSettingsVO &view);
    void changeDepthOnServer(const QString &uid);
    // Shows the window, in front of the others, or hides it.
    void setViewHidden(ModuleViewSettingsVO &view, bool hidden);
    // Call this when a window was made. The replay of a recording can begin once all windows exist.
    void checkAllViewCreated();

    // The layouts change here only after the server has answered.
    void saveNewLayout(const QString &name);
    void deleteLayout(const LayoutVO &layout);
    void updateLayout(const LayoutPointer &renamed);
    void moveLayoutUp(const LayoutVO &layout) { moveLayout(layout, -1); }
    void moveLayoutDown(const LayoutVO &layout) { moveLayout(layout, 1); }
    void chooseLayout(const LayoutVO &layout, const ExtendedResponder &responder);

signals:
    // The window with this uid is to come to the front.
    void depthChanged(const QString &uid);

private:
    void connectionSuccess(const ConnectionEvent &event) override;
    void connectionClosed(const ConnectionEvent &event) override;
    void getLocales();

    void setViewSettings(const QVariantList &values);
    void createViews(const QVariantList &values);
    void updateViewSettings(const QVariantList &values);
    void removeViews(const QVariantList &uids);
    void applyViews(const std::vector<ViewSettingsPointer> &views);
    bool isReported(const QString &viewName) const;
    // Call this when the participant brings a window to the front, and the result when the server answers.
    std::function<void(bool isAccepted)> sentToFront(const QString &uid);
    void setActiveViewSettings(const QString &uid);
    void toFront(const QString &uid);
    void moveLayout(const LayoutVO &layout, int step);

    void changeSettingsParameter(const QString &name, const QString &value);
    void setLogo(const QString &address);
    void setRoomName(const QString &title);
    void saveClientLogs();
    void nothingToDo(const QString &);

    // The windows that this participant has brought to the front, until the server tells everybody.
    QStringList m_ownInFront;
};

} // namespace palvant::controlpanel
