#pragma once

#include <QWidget>

namespace palvant::shell {

// What the phone client and the desktop client have in common: a window, texts in the participant's language,
// and links that the system opens.
class Shell : public QObject {
    Q_OBJECT

public:
    Shell();

    // Loads the texts in the language that the participant has chosen in the program, otherwise in the first
    // language of the system that the program speaks, otherwise in English.
    static void loadTexts(const QString &chosen = {});

    virtual QWidget &window() = 0;

    // Called when the participant has started the program, also if it was running already. The first argument
    // can be a link.
    void invoke(const QStringList &arguments);

protected:
    // Called when the texts have loaded, or could not be loaded, and again after each change of the language.
    virtual void showFirstView() = 0;
    virtual void open(const QString &link) = 0;

    // The participant closes the window in the middle of a meeting, but may have meant another window in it.
    virtual void askToClose() = 0;
    // The clients install this on their windows.
    bool eventFilter(QObject *window, QEvent *event) override;

private:
    void comeIntoSight();
};

} // namespace palvant::shell
