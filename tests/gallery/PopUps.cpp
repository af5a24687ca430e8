#include "gallery/Gallery.h"
#include "lib/popups/AlertIconsManager.h"
#include "lib/popups/MobileAlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Navigator.h"
#include "platform/widgets/PopUpLayer.h"

using namespace palvant;

// A view with something in it, to see what lies under a box.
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

static QStringList all() {
    return {AlertEX::OK, AlertEX::NO, AlertEX::CANCEL};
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
    auto *box = MobileAlertEX::show(text("controlpanel", "messLeaveConferenceAndroid"),
                                    text("controlpanel", "headerLeaveConference"), true, {}, all());
    box->setOkLabel(text("controlpanel", "messLeaveConferenceOkButton"));
    box->setNoLabel(text("controlpanel", "messLeaveConferenceNoButton"));
    box->setCancelLabel(text("mobile", "defaultCancelLabel"));
    return page;
}

PICTURE(boxRequest) {
    Navigator *page = phone();
    auto *box = MobileAlertEX::show({}, text("mobile", "serverAddress"), true, {},
                                    QStringList{AlertEX::OK, AlertEX::CANCEL});
    box->setRequest(true);
    box->setRequestMessage("https://meet.example.org/m");
    return page;
}

PICTURE(boxLongText) {
    Navigator *page = phone();
    QString message = text("auth", "wrong_dates_text", {"1 May 2026, 10:00", "1 May 2026, 12:00"});
    for (int i = 0; i < 6; ++i)
        message += "<br><br>" + text("auth", "webinar_full_text");
    MobileAlertEX::show(message + " <a href='https://example.org'>example.org</a>",
                        text("auth", "webinar_full_header") + " <b>" + QString(60, 'w'), true);
    return page;
}

PICTURE(boxWithoutButtons) {
    Navigator *page = phone();
    AlertEX::show(text("auth", "webinar_wrong_password_text"), {}, false, {},
                  QStringList{AlertEX::WITHOUT_BUTTONS});
    return page;
}

PICTURE(boxWithIcon) {
    Navigator *page = phone();
    AlertEX::show(text("mobile", "enterCode"), text("mobile", "error"), true, {}, {}, AlertEX::OK,
                  AlertIconsManager::WARNING_TYPE);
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
