#pragma once

#include <QWidget>

namespace palvant {

class Label;

// An input under its label, with a marker when something has to be entered, and the input's error text below.
class FormItem : public QWidget {
    Q_OBJECT

public:
    FormItem(const QString &label, QWidget *input, QWidget *parent = nullptr);

    void setLabel(const QString &label);
    void setRequired(bool required);

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    void showError();

    QWidget *input;
    Label *labelDisplay;
    Label *indicatorDisplay;
    Label *errorDisplay;
};

} // namespace palvant
