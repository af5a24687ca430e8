#pragma once

#include "modules/share/model/BannerShareArea.h"

#include <QWidget>

#include <deque>

class QPlainTextEdit;
class QSpinBox;
class QStackedWidget;

namespace palvant {
class ToggleButtonWithIcon;
}

namespace palvant::desktop {

class ControlStrip;

// A banner. Participants who may share content can write its text, choose a picture and set its link.
class BannerView final : public QWidget {
    Q_OBJECT

public:
    explicit BannerView(std::shared_ptr<share::BannerShareArea> area);
    ~BannerView() override;

protected:
    bool eventFilter(QObject *object, QEvent *event) override;

private:
    using Change = std::function<void(share::BannerShareArea &)>;

    QWidget *createControl();
    void follow(const QString &field);
    // The banner as it will be when the server has accepted all changes of this participant.
    std::shared_ptr<share::BannerShareArea> wanted() const;
    // Sends a changed copy of the banner. The banner itself changes only when the server says so.
    void send(const Change &change);
    void answered(bool isAccepted);

    void selectImage();
    void setText();
    void beginEdit();
    void endEdit();
    void setLink();

    const std::shared_ptr<share::BannerShareArea> shareArea;
    QStackedWidget *const wrapper;
    QPlainTextEdit *const textArea; // in place of the banner while its text is edited
    ToggleButtonWithIcon *m_textButton = nullptr;
    QSpinBox *const textFont;
    std::deque<Change> m_unanswered; // sent changes, until the server has answered
};

} // namespace palvant::desktop
