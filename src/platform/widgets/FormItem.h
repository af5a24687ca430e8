#pragma once

#include <QWidget>

namespace palvant {

class Label;

// An input with a label above it, and a mark if the input must not stay empty. Below the input stands its
// error text or, without an error, the help text.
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
