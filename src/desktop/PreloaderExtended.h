#pragma once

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

// The start screen: asks the portal for the way into the room that a link leads to, shows how far its parts
// have come, and holds the form that a participant has to fill in first.
class PreloaderExtended final : public QWidget {
    Q_OBJECT

public:
    // Asks for another link first if it is told to, with this one in the line.
    explicit PreloaderExtended(const QString &link, bool asksFirst = false);

    // A form for whoever was refused, and may try again.
    void signIn();

signals:
    // The portal has told where the room is.
    void entering(const QVariantMap &parameters);
    void loadingComplete();
    void sendLog();
    // The participant tries again, perhaps with another link.
    void restarted(const QString &link);

private:
    void setTexts();
    void connectToPortal();
    // From a file, which the link is then.
    void openRecording();
    void recordingFailed(const RecordErrorEvent &event);
    void chooseRecording(const QString &message = {});
    void enter(const QVariantMap &parameters);
    void showProgress(const PreloaderEvent &event);
    void showText(const PreloaderEvent &event);
    void allModulesInitialized(const SystemEvent &) { emit loadingComplete(); }
    void connectionError(const SystemEvent &);
    void askForLink();
    // One box for all that can go wrong on the way.
    void askAgain(const QString &message, const QString &title = {});
    void setForm(QWidget *form);

    const QString m_link;
    shell::ParamsLoader m_paramsLoader;
    shell::StartWatch m_startWatch;
    QWidget *const m_display; // makes room for a form
    ProgressBar *const m_progressBar;
    Label *const m_loadingInfo;
    Button *const m_sendLog;
    QVBoxLayout *const m_formArea;
    QPointer<QWidget> m_form;
};

} // namespace palvant::desktop
