#pragma once

#include <QWidget>

class QVBoxLayout;

namespace palvant::desktop {

// One page of a wizard: a title, and below it questions, tests or explanations.
class WizardStep : public QWidget {
    Q_OBJECT

public:
    explicit WizardStep(const QString &title);

    // begin() is called when the step appears, and end() when it disappears. Only between the two calls the
    // step may use a device.
    virtual void begin([[maybe_unused]] bool isForward) {}
    virtual void end() {}

    virtual bool mayGoBack() const { return true; }
    virtual bool mayGoOn() const { return true; }

signals:
    void changed(); // something has changed that the wizard's buttons or other steps depend on

protected:
    void add(QWidget *part);
    // Adds a text on a panel of this style.
    void explain(const QString &text, const QString &panelStyle = "standartGroup");
    // Returns a line with a picture and, beside it, this part.
    static QWidget *illustrated(const QString &picture, QWidget *part);
    static QWidget *paragraph(const QString &text);

private:
    QVBoxLayout *const m_column;
};

} // namespace palvant::desktop
