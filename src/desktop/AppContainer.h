#pragma once

#include "desktop/PopupManager.h"
#include "desktop/PreloaderExtended.h"

#include <QNetworkAccessManager>

namespace palvant {
class ConnectionEvent;
class LogPanelTarget;
} // namespace palvant

namespace palvant::desktop {

class LogPanel;
class MainView;

// The main window: the start screen, then the room.
class AppContainer final : public QWidget {
    Q_OBJECT

public:
    explicit AppContainer(LogPanelTarget &log);

    // Leaves the present room, and enters the room to which the link leads.
    void open(const QString &link) { start(link, false); }
    // The same for a link that was opened in another program. In the middle of a meeting, this asks first,
    // and does nothing if the link leads nowhere or to this meeting.
    void follow(const QString &link);

protected:
    void closeEvent(QCloseEvent *event) override;
    bool focusNextPrevChild(bool next) override;

private:
    void start(const QString &link, bool asksFirst);
    // Leaves the room, and asks for a link: the participant can go back to this room, or to another one.
    void askForLink() { start(m_link, true); }
    void buildMainView(const SystemEvent &);
    void showMainView();
    void fitScreen();
    void followScale();
    void showTitle();
    void connectionClosed(const ConnectionEvent &event);
    void refused(bool sameRoom);
    void showLog();
    void sendLog();
    void logSent(QNetworkReply *reply);

    LogPanelTarget &m_log;
    PopupManager m_popupManager;
    QString m_link;
    QString m_portal;         // the portal of the last link that had one
    QVariantMap m_parameters; // the start parameters of the room
    QPointer<PreloaderExtended> m_preloader;
    QPointer<MainView> m_mainView;
    QPointer<LogPanel> m_logPanel;
    QNetworkAccessManager m_network;
};

} // namespace palvant::desktop
