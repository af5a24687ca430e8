#pragma once

#include "core/connection/ExtendedResponder.h"
#include "core/modules/BasicController.h"
#include "modules/controlpanel/ControlPanelModel.h"
#include "modules/controlpanel/model/RoomDataVO.h"

namespace palvant::controlpanel {

// Keeps the room's windows, layouts and title as the server has them, and ends the meeting.
class ControlPanelController final : public Controller<ControlPanelModel> {
    Q_OBJECT

public:
    ControlPanelController();

    void getData() override;

    // Keeps the reason, and closes the connection to the room; tells whether there was one. A recording has
    // none: there only the reason is kept.
    bool setFinishMessage(const QString &key);
    // Tells the server, which ends the connection.
    void leaveConference();

    // None when the server has no answer.
    void getRoomInfo(const std::function<void(const std::shared_ptr<RoomDataVO> &)> &callback);
    void setParam(const QString &name, const QString &value);

    // The participant has changed a window, or brought it to the front: the server hears of it from the web
    // client, unless everybody arranges their own. The poll window is everybody's.
    void viewSettingsChangedOnServer(const ModuleViewSettingsVO &view);
    void changeDepthOnServer(const QString &uid);
    // Once there is a window for each record of the list, a recording can be replayed.
    void checkAllViewCreated();

    // What changes here follows the server's answer.
    void saveNewLayout(const QString &name);
    void deleteLayout(const LayoutVO &layout);
    void updateLayout(const LayoutPointer &renamed);
    void moveLayoutUp(const LayoutVO &layout) { moveLayout(layout, -1); }
    void moveLayoutDown(const LayoutVO &layout) { moveLayout(layout, 1); }
    void chooseLayout(const LayoutVO &layout, const ExtendedResponder &responder);

signals:
    // The window with this uid is to lie on the others.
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
    void report(const QString &command, const QString &uid, const QVariant &argument);
    void applyInTurn(const QString &command, const QString &uid, const std::function<void()> &apply);
    void setActiveViewSettings(const QString &uid);
    void moveLayout(const LayoutVO &layout, int step);

    void changeSettingsParameter(const QString &name, const QString &value);
    void setLogo(const QString &address);
    void setRoomName(const QString &title);
    void saveClientLogs();
    void nothingToDo(const QString &);

    // What the participant has changed of a window.
    struct OwnChanges {
        int unanswered = 0;
        std::function<void()> applyLater{}; // what the server has told last, meanwhile
    };
    QMap<QString, OwnChanges> m_ownChanges; // by command and window
};

} // namespace palvant::controlpanel
