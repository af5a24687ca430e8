#pragma once

#include <QVariantAnimation>
#include <QWidget>

#include <optional>

namespace palvant {

// How far a task has come, in a bar with a text beside it, in which "%3" stands for the whole percentage and
// "%%" for the sign.
class ProgressBar : public QWidget {
    Q_OBJECT

public:
    enum LabelPlacement { BOTTOM, CENTER, LEFT, RIGHT, TOP };

    explicit ProgressBar(const QString &name, QWidget *parent = nullptr);

    double percent() const; // 0 to 100
    void setProgress(double value, double total);
    void setRange(double minimum, double maximum);
    void setValue(double value);
    // Empty: none. Without a text, the usual one.
    void setLabel(const std::optional<QString> &label);
    void setLabelPlacement(LabelPlacement placement);

    // Follows the progress of an upload, say: setSource(file, &FileReference::progress).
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
    void show();

    double m_minimum = 0, m_maximum = 0, m_value = 0;
    QString m_label;
    LabelPlacement m_labelPlacement = BOTTOM;
    QMetaObject::Connection m_source;
};

// One count as a share of all, as of the answers of a poll. It grows to a new share.
class PercentBar : public QWidget {
    Q_OBJECT

public:
    explicit PercentBar(QWidget *parent = nullptr);

    void setAnswers(int currentAnswerNumber, int numberOfAnswers);
    double percent() const { return m_percent; } // to one decimal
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
