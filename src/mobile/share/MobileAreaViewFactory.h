#pragma once

#include "modules/resources/model/ResourceVO.h"
#include "modules/share/model/AbstractShareArea.h"

class QWidget;

namespace palvant::mobile {

class MobileAreaViewFactory {
public:
    // The kind is that of the area, or of the resource in it. What a phone can't show gets a view that says
    // so.
    static QWidget *getSimpleView(const share::AreaPointer &area, const QString &kind,
                                  const std::shared_ptr<resources::ResourceVO> &resource);
};

} // namespace palvant::mobile
