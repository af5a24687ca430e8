#include "desktop/controlpanel/AboutMeetingView.h"

#include "desktop/PopupManager.h"
#include "lib/texts/Resource.h"
#include "modules/controlpanel/ControlPanelFacade.h"
#include "modules/controlpanel/model/RoomDataVO.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QGridLayout>

namespace palvant::desktop {

using controlpanel::RoomDataVO;

static constexpr QSize leastSize{440, 212};

void AboutMeetingView::showRoomInfo() {
    PVAPI::getRoomInfo([](const std::shared_ptr<RoomDataVO> &roomData) {
        PopupManager::getInstance().showView([roomData] { return new AboutMeetingView(roomData); }, true);
    });
}

AboutMeetingView::AboutMeetingView(const std::shared_ptr<RoomDataVO> &roomData)
    : PopupGroupExtended(text("controlpanel", "titleAboutMeeting")) {
    setMinimumSize(leastSize);
    setMaximumWidth(leastSize.width());
    const RoomDataVO unknown;
    const RoomDataVO &room = roomData ? *roomData : unknown;
    auto *content = new QWidget;
    auto *rows = new QGridLayout(content);
    rows->setContentsMargins(0, 0, dp(theme::gap), 0);
    rows->setSpacing(dp(theme::gap));
    rows->setColumnStretch(1, 1);
    const auto add = [rows](const QString &key, const QString &value) {
        auto *shown = new Label({}, value);
        shown->setWordWrap(true);
        const int row = rows->rowCount();
        rows->addWidget(new Label("muted", text("controlpanel", key)), row, 0, Qt::AlignTop);
        rows->addWidget(shown, row, 1);
    };
    add("labelRoomName", room.name);
    add("labelStartDate", room.startDate);
    add("labelEndDate", room.endDate);
    auto *closeBtn = new Button("greenButton", text("controlpanel", "btnOk"));
    rows->setRowStretch(rows->rowCount(), 1);
    rows->addWidget(closeBtn, rows->rowCount(), 0, 1, 2, Qt::AlignRight);
    setContent(content);
    setMainButton(closeBtn);
    connect(closeBtn, &QAbstractButton::clicked, this, &AboutMeetingView::closeView);
}

} // namespace palvant::desktop
