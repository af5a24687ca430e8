#pragma once

#include "modules/resources/model/ResourceVO.h"
#include "modules/share/model/AbstractShareArea.h"

class QWidget;

namespace palvant::mobile {

class MobileAreaViewFactory {
public:
    // `kind` is the type of the area or, for a document, the type of the resource in it. If a phone can't
    // show the content, the view says so.
    static QWidget *getSimpleView(const share::AreaPointer &area, const QString &kind,
                                  const std::shared_ptr<resources::ResourceVO> &resource);
};

} // namespace palvant::mobile
