#pragma once

#include "core/modules/SentChanges.h"
#include "modules/share/model/BannerShareArea.h"

#include <QWidget>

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
    using Changes = SentChanges<share::BannerShareArea>;

    QWidget *createControl();
    void follow(const QString &field);
    // The banner as it will be when the server has accepted all changes of this participant.
    std::shared_ptr<share::BannerShareArea> wanted() const;
    // Sends a changed copy of the banner. The banner itself changes only when the server says so.
    void send(const Changes::Change &change);
    void answered(int number, bool isAccepted);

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
    Changes m_changes;
};

} // namespace palvant::desktop
