#pragma once

#include <QWidget>

namespace palvant::shell {

// What the phone client and the desktop client have in common: a window, texts in the participant's language,
// and links that the system opens.
class Shell : public QObject {
    Q_OBJECT

public:
    virtual QWidget &window() = 0;

    // Called when the participant has started the program, also if it was running already. The first argument
    // can be a link.
    void invoke(const QStringList &arguments);

protected:
    // Loads the texts in this language. With an empty text, in the language of the device.
    void loadTexts(const QString &language);
    // Called when the texts have loaded, or could not be loaded, and again after each change of the language.
    virtual void showFirstView() = 0;
    virtual void open(const QString &link) = 0;
};

} // namespace palvant::shell
