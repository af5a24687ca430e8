#pragma once

#include <QWidget>

class QVBoxLayout;

namespace palvant::desktop {

// One page of a wizard: a title, and below it what it asks, tests or tells.
class WizardStep : public QWidget {
    Q_OBJECT

public:
    explicit WizardStep(const QString &title);

    // It is shown from now on, and no longer. Only in between it may use a device.
    virtual void begin([[maybe_unused]] bool isForward) {}
    virtual void end() {}

    virtual bool mayGoBack() const { return true; }
    virtual bool mayGoOn() const { return true; }

signals:
    void changed(); // something on which the wizard's buttons or other steps depend

protected:
    void add(QWidget *part);
    // On a panel of that style.
    void explain(const QString &text, const QString &panelStyle = "standartGroup");
    // A picture with something beside it.
    static QWidget *illustrated(const QString &picture, QWidget *part);
    static QWidget *paragraph(const QString &text);

private:
    QVBoxLayout *const m_column;
};

} // namespace palvant::desktop
