#pragma once

#include "modules/resources/ResourceModel.h"

#include <QMenu>

namespace palvant::desktop {

// What can be done with a file or a link of the room: only administrators change it.
class ResourseItemMenu final : public QMenu {
    Q_OBJECT

public:
    ResourseItemMenu(const resources::ResourcePointer &resource, bool isForAdministrators, QWidget *parent);
};

} // namespace palvant::desktop
