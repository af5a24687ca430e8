#include "desktop/share/AreaChoiceView.h"

#include "desktop/PopupManager.h"
#include "desktop/resources/ResourcePopupView.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareFacade.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QBoxLayout>

namespace palvant::desktop {

using permissions::PermissionVO;
using share::AreaPointer;
using share::ShareAreaTypes;

AreaChoiceView::AreaChoiceView(const AreaPointer &area)
    : m_area(area), areaChooseButtonContainer(new QWidget),
      m_message(new Label("muted", text("mobile", "areaIsChosen"))) {
    auto *choices = new QVBoxLayout(areaChooseButtonContainer);
    choices->setSpacing(dp(theme::gap));
    const auto addChoice = [&](const QString &picture, const QString &name, auto choose) {
        auto *button = new Button("greyButton", name);
        button->setPicture(picture);
        choices->addWidget(button);
        connect(button, &QAbstractButton::clicked, this, choose);
        return button;
    };
    const auto become = [this](const QString &type) {
        return [this, type] { PVAPI::shareAreaTypeChoose(*place(type), type, m_area->shareWindowId); };
    };
    addChoice("file", text("share", "btnDocuments"), [this] {
        PopupManager::getInstance().showView(
            [area = place(ShareAreaTypes::DOCUMENT)] { return new ResourcePopupView(area); }, true);
    });
    addChoice("share32_pen_icon", text("share", "btnWhiteboard"), become(ShareAreaTypes::WHITEBOARD));
    addChoice("image", text("share", "bannerTabLabel"), become(ShareAreaTypes::BANNER));
    Button *desktop = addChoice("desk", text("share", "btnDesktop"),
                                [this] { PVAPI::shareDesktopStart(m_area->shareWindowId, m_area->id); });
    permissions::allow(desktop, {PermissionVO::SHARE_DESKTOP});
    m_message->setWordWrap(true);
    m_message->setAlignment(Qt::AlignCenter);
    auto *column = new QVBoxLayout(this);
    column->addWidget(areaChooseButtonContainer, 0, Qt::AlignCenter);
    column->addWidget(m_message);

    connect(area.get(), &Record::fieldChanged, this, &AreaChoiceView::follow);
    permissions::follow(this, {PermissionVO::SHARE_CONTENT_SHARING}, [this](bool) { follow(); });
}

void AreaChoiceView::follow() {
    const auto choice = std::dynamic_pointer_cast<share::ChooseShareArea>(m_area);
    const bool locked =
        choice && !choice->lockUserId->isEmpty() && choice->lockUserId() != ModelsFacade::getOwnUserId();
    const bool showButtons = permissions::isAllowed({PermissionVO::SHARE_CONTENT_SHARING}) && !locked;
    areaChooseButtonContainer->setVisible(showButtons);
    m_message->setVisible(!showButtons);
}

AreaPointer AreaChoiceView::place(const QString &type) const {
    const AreaPointer area = share::AbstractShareArea::getSybclassByType(type);
    area->id = m_area->id;
    area->shareWindowId = m_area->shareWindowId;
    return area;
}

} // namespace palvant::desktop
