#pragma once

#include <QWidget>

namespace palvant::shell {

// A kind of client as the system sees it: a window, in the participant's language, into which links lead.
class Shell : public QObject {
    Q_OBJECT

public:
    virtual QWidget &window() = 0;

    // The system has started the program, or called it to the front, with a link or without one.
    void invoke(const QStringList &arguments);

protected:
    // Loads the texts: those of the device's language unless another one is wanted.
    void loadTexts(const QString &language);
    // They are there, or can't be had. Comes again with each other language.
    virtual void showFirstView() = 0;
    virtual void open(const QString &link) = 0;
};

} // namespace palvant::shell
