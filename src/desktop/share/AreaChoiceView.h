#pragma once

#include "modules/share/model/AbstractShareArea.h"

#include <QWidget>

namespace palvant {
class Label;
}

namespace palvant::desktop {

// An area that shows nothing yet. Participants who may share content choose what it becomes, one at a time.
class AreaChoiceView final : public QWidget {
    Q_OBJECT

public:
    explicit AreaChoiceView(const share::AreaPointer &area);

private:
    void follow();
    // Makes an empty area of this type, which can take the place of this one.
    share::AreaPointer place(const QString &type) const;

    const share::AreaPointer m_area;
    QWidget *const areaChooseButtonContainer;
    Label *const m_message;
};

} // namespace palvant::desktop
