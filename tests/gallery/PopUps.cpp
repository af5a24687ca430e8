#include "gallery/Gallery.h"
#include "lib/popups/AlertEX.h"
#include "lib/popups/AlertIconsManager.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/phone/Navigator.h"

using namespace palvant;

// A view with some content, so that one can see what lies behind a message box.
static Navigator *phone() {
    auto *navigator = new Navigator;
    new PopUpLayer(navigator);
    auto *view = new View;
    view->setWindowTitle(text("mobile", "settings"));
    view->setActionBar({new Button("greenButton", text("mobile", "save"))});
    for (const auto &[key, picture] : {std::pair("settings", "settings"), {"exit", "exit"}})
        view->addAction(text("mobile", key))->setData(picture);
    auto *column = new QVBoxLayout(view);
    column->addWidget(new Label("headline", text("mobile", "enterCode")));
    column->addWidget(new Button("greyButton", text("mobile", "reconnect")));
    column->addStretch();
    navigator->pushView(view);
    return navigator;
}

PICTURE(viewMenu) {
    Navigator *page = phone();
    page->setViewMenuOpen(true);
    return page;
}

PICTURE(view) {
    return phone();
}

PICTURE(boxLeave) {
    Navigator *page = phone();
    AlertEX::show({.message = text("controlpanel", "messLeaveConferenceAndroid"),
                   .title = text("controlpanel", "headerLeaveConference"),
                   .buttons = AlertEX::OK | AlertEX::NO | AlertEX::CANCEL,
                   .okLabel = text("controlpanel", "messLeaveConferenceOkButton"),
                   .noLabel = text("controlpanel", "messLeaveConferenceNoButton")});
    return page;
}

PICTURE(boxRequest) {
    Navigator *page = phone();
    AlertEX::show({.title = text("mobile", "serverAddress"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .request = "https://meet.example.org/m"});
    return page;
}

// The first message box that a new user reads.
PICTURE(boxExplains) {
    Navigator *page = phone();
    AlertEX::show({.message = text("mobile", "serverAddressText"),
                   .title = text("mobile", "serverAddress"),
                   .buttons = AlertEX::OK | AlertEX::CANCEL,
                   .request = QString(),
                   .prompt = text("mobile", "serverAddressExample")});
    return page;
}

PICTURE(boxLongText) {
    Navigator *page = phone();
    QString message = text("auth", "wrong_dates_text", {"1 May 2026, 10:00", "1 May 2026, 12:00"});
    for (int i = 0; i < 6; ++i)
        message += "<br><br>" + text("auth", "webinar_full_text");
    AlertEX::show({.message = message + " <a href='https://example.org'>example.org</a>",
                   .title = text("auth", "webinar_full_header") + " <b>" + QString(60, 'w')});
    return page;
}

PICTURE(boxLongLabels) {
    Navigator *page = phone();
    AlertEX::show({.message = text("mobile", "enterCode"),
                   .buttons = AlertEX::OK | AlertEX::NO | AlertEX::CANCEL,
                   .okLabel = text("mobile", "messMobileMicMiss"),
                   .noLabel = text("mobile", "reconnect")});
    return page;
}

PICTURE(boxWithoutButtons) {
    Navigator *page = phone();
    AlertEX::show({.message = text("auth", "webinar_wrong_password_text"), .modal = false, .buttons = {}});
    return page;
}

PICTURE(boxWithIcon) {
    Navigator *page = phone();
    AlertEX::show({.message = text("mobile", "enterCode"),
                   .title = text("mobile", "error"),
                   .focused = AlertEX::OK,
                   .iconType = AlertIconsManager::WARNING_TYPE});
    return page;
}

PICTURE(alertIcons) {
    auto *page = new QWidget;
    auto *row = new QHBoxLayout(page);
    for (const QString &kind :
         {AlertIconsManager::INFO_TYPE, AlertIconsManager::QUESTION_TYPE, AlertIconsManager::DONE_TYPE,
          AlertIconsManager::WARNING_TYPE, AlertIconsManager::ERROR_TYPE}) {
        QPixmap picture(90, 120);
        picture.fill(Qt::transparent);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.scale(4, 4);
        painter.fillPath(AlertIconsManager::getIconData(kind),
                         QColor(AlertIconsManager::getBottomIconColor(kind)));
        auto *icon = new QLabel;
        icon->setPixmap(picture);
        row->addWidget(icon);
    }
    return page;
}
