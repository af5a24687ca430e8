#pragma once

#include "modules/resources/ResourceModel.h"

#include <QMenu>

namespace palvant::desktop {

// The menu of a file or link. Only administrators have entries that change the resource.
class ResourseItemMenu final : public QMenu {
    Q_OBJECT

public:
    ResourseItemMenu(const resources::ResourcePointer &resource, bool isForAdministrators, QWidget *parent);
};

} // namespace palvant::desktop
