#pragma once

#include <QVariantAnimation>
#include <QWidget>

#include <optional>

namespace palvant {

// Shows how far a task has come: a bar with a label. In the label, "%3" stands for the percentage, without
// decimals, and "%%" for the percent sign.
class ProgressBar : public QWidget {
    Q_OBJECT

public:
    enum LabelPlacement { BOTTOM, CENTER, LEFT, RIGHT, TOP };

    explicit ProgressBar(const QString &name, QWidget *parent = nullptr);

    double percent() const; // 0 to 100
    void setProgress(double value, double total);
    void setRange(double minimum, double maximum);
    void setValue(double value);
    // An empty text: no label. std::nullopt: the usual label.
    void setLabel(const std::optional<QString> &label);
    void setLabelPlacement(LabelPlacement placement);

    // Shows the progress that a signal tells, such as that of an upload:
    // setSource(file, &FileReference::progress).
    template<class Source, class Its>
    void setSource(const Source *source, void (Its::*progress)(qint64 value, qint64 total)) {
        disconnect(m_source);
        m_source = connect(source, progress, this, &ProgressBar::setProgress);
    }

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    QString labelText() const;
    QSize labelSize() const;
    void showProgress();

    double m_minimum = 0, m_maximum = 0, m_value = 0;
    QString m_label;
    LabelPlacement m_labelPlacement = BOTTOM;
    QMetaObject::Connection m_source;
};

// Shows a count as a share of a total, such as the votes for one answer of a poll. The bar grows to each new
// share in a short animation.
class PercentBar : public QWidget {
    Q_OBJECT

public:
    explicit PercentBar(QWidget *parent = nullptr);

    void setAnswers(int currentAnswerNumber, int numberOfAnswers);
    double percent() const { return m_percent; } // rounded to one decimal
    void setShowLabel(bool shown);

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    double m_percent = 0;
    bool m_showLabel = true;
    QVariantAnimation m_shown{this};
};

} // namespace palvant
