#include "modules/share/views/PointerButton.h"

#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"

namespace palvant::share {

PointerButton::PointerButton(std::shared_ptr<WhiteBoardShareArea> area, const QString &styleName,
                             QWidget *parent)
    : SimpleToggleButton(styleName, {}, parent), m_area(std::move(area)) {
    setPicture("share32_pointer_ico");
    const CursorModelVO *cursor = &m_area->cursorModel;
    const auto follow = [this, cursor] { setSelected(cursor->isVisible); };
    connect(cursor, &Record::fieldChanged, this, follow);
    follow();
    connect(this, &QAbstractButton::clicked, this, &PointerButton::send);
    connect(&Resource::i(), &Resource::textsChanged, this, &PointerButton::setTexts);
    setTexts();
    permissions::allow(this, {permissions::PermissionVO::SHARE_POINTER});
}

// A participant who holds the pointer loses it.
void PointerButton::send() {
    const CursorModelVO &cursor = m_area->cursorModel;
    setSelected(cursor.isVisible); // the click has switched the button over, but the server decides
    const auto sent = cursor.clone();
    sent->isVisible = !cursor.isVisible;
    sent->userId = QString();
    // On a new board, the pointer has no place yet.
    if (!std::isfinite(sent->x()) || !std::isfinite(sent->y()))
        sent->x = sent->y = 0.5;
    PVAPI::shareSendCursorData(*sent);
}

void PointerButton::setTexts() {
    setAccessibleName(palvant::text("whiteboard", "pointer"));
    setToolTip(accessibleName());
}

} // namespace palvant::share
