#pragma once

#include <QWidget>

namespace palvant {

class Label;

// An input under its label, with a marker when something has to be entered. Below it stands the input's error
// text, else a help text, if there is one.
class FormItem : public QWidget {
    Q_OBJECT

public:
    FormItem(const QString &label, QWidget *input, QWidget *parent = nullptr);

    void setLabel(const QString &label);
    void setRequired(bool required);
    void setHelp(const QString &help);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

    QWidget *const input;

private:
    void showNote();

    QString help;
    Label *labelDisplay;
    Label *indicatorDisplay;
    Label *noteDisplay;
};

} // namespace palvant
