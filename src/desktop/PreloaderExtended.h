#pragma once

#include "shell/LaunchLink.h"
#include "shell/ParamsLoader.h"
#include "shell/StartWatch.h"

#include <QPointer>
#include <QWidget>

class QVBoxLayout;

namespace palvant {
class Button;
class Label;
class PreloaderEvent;
class ProgressBar;
class RecordErrorEvent;
class SystemEvent;
} // namespace palvant

namespace palvant::desktop {

// The start screen. It asks the portal for the start parameters of the room to which the link leads, and
// shows the progress while the modules load. Forms that the participant has to fill in first also open here.
class PreloaderExtended final : public QWidget {
    Q_OBJECT

public:
    // The room to which a link leads, or a code: it goes to the portal of the last meeting, otherwise to the
    // one that the program was built for.
    static shell::LaunchLink roomOf(const QString &linkOrCode);

    // With asksFirst, the participant can change the link before anything else happens.
    explicit PreloaderExtended(const QString &link, bool asksFirst = false);

    // Opens the form to sign in again, after the server has refused the participant.
    void signIn();

signals:
    // The start parameters of the room are here.
    void entering(const QVariantMap &parameters);
    void loadingComplete();
    void sendLog();
    // The participant tries again, perhaps with another link.
    void restarted(const QString &link);

private:
    void setTexts();
    void connectToPortal();
    // Opens a recording from a file. The link is the path of the file.
    void openRecording();
    void recordingFailed(const RecordErrorEvent &event);
    void chooseRecording(const QString &message = {});
    void enter(const QVariantMap &parameters);
    void showProgress(const PreloaderEvent &event);
    void showText(const PreloaderEvent &event);
    void allModulesInitialized(const SystemEvent &) { emit loadingComplete(); }
    void connectionError(const SystemEvent &);
    void askForLink();
    // Shows a message in a box that asks for the link or the code.
    void askAgain(const QString &message, const QString &title = {});
    void setForm(QWidget *form);

    const QString m_link;
    shell::ParamsLoader m_paramsLoader;
    shell::StartWatch m_startWatch;
    QWidget *const m_display; // the progress; hidden while a form is open
    ProgressBar *const m_progressBar;
    Label *const m_loadingInfo;
    Button *const m_sendLog;
    QVBoxLayout *const m_formArea;
    QPointer<QWidget> m_form;
};

} // namespace palvant::desktop
