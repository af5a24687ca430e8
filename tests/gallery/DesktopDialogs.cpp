#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/conference/UserSettingsView.h"
#include "desktop/controlpanel/AboutMeetingView.h"
#include "desktop/controlpanel/AboutSystemView.h"
#include "desktop/controlpanel/ConnetionUtilsComponent.h"
#include "desktop/controlpanel/InvitationView.h"
#include "desktop/controlpanel/LayoutControlView.h"
#include "desktop/controlpanel/LayoutItemMenu.h"
#include "desktop/personaldata/PersonalDataView.h"
#include "desktop/personaldata/UserInfo.h"
#include "gallery/Profile.h"
#include "gallery/Window.h"
#include "lib/utils/PingUtil.h"
#include "modules/controlpanel/model/RoomDataVO.h"
#include "platform/media/Devices.h"
#include "room/Pictures.h"

using namespace palvant;
using namespace palvant::desktop;
using gallery::press;
using gallery::Window;

namespace {

std::shared_ptr<controlpanel::RoomDataVO> roomData() {
    auto room = std::make_shared<controlpanel::RoomDataVO>();
    room->name = "Project meeting: what we have learned, and what comes next";
    room->startDate = "01.10.2015 12:00";
    room->endDate = "01.10.2015 14:00";
    room->guestLink = "zelpv://meetings.example.org/m/zelpv/428-711";
    room->guestPassword = "blue-42";
    room->mobileCode = "428-711";
    return room;
}

// The presets of the room. The participant may not choose one of them.
std::shared_ptr<UserBroadcastingSettings> devices(bool isManual = false) {
    media::Devices::instance().use(media::Devices::Kind::Test);
    TranslationSettings room;
    for (const char *name : {"Low", "Normal", "High", "Own"}) {
        const auto video = std::make_shared<VideoPreset>();
        const auto echo = std::make_shared<EchoPreset>();
        for (Preset *preset : std::initializer_list<Preset *>{video.get(), echo.get()}) {
            preset->name = preset->caption = name;
            preset->isManual = name == QString("Own");
            preset->isDefault = name == QString("Normal");
        }
        video->isEnabled = name != QString("High");
        video->bitRate = 333;
        video->frameRate = 15;
        video->ratio = "4:3";
        video->width = 320;
        video->height = 240;
        video->keyFrame = 30;
        video->minQuality = 60;
        echo->mode = "fullDuplex";
        echo->echoPath = "128";
        room.videoSettings.push_back(video);
        room.echoSettings.push_back(echo);
        const auto audio = std::make_shared<AudioPreset>();
        audio->name = audio->caption = name;
        audio->isDefault = name == QString("Normal");
        if (!video->isManual)
            room.audioSettings.push_back(audio);
    }
    TranslationSettingsManager &manager = TranslationSettingsManager::instance();
    manager.setPresets(room);
    auto settings = manager.userSettings();
    settings->manualVideoSettings = settings->manualAudioSettings = isManual;
    return settings;
}

} // namespace

DESKTOP_PICTURE(desktopLayouts) {
    auto *window = new Window(scene);
    for (const char *name : {"Lecture", "Work in groups", "A name that is longer than the window is wide"}) {
        const auto layout = std::make_shared<controlpanel::LayoutVO>();
        layout->id = layout->name = name;
        window->modules.controlPanel.model()->layouts.append(layout);
    }
    auto *dialog = window->open(new LayoutControlView);
    auto *menu = new LayoutItemMenu(*window->modules.controlPanel.model()->layouts.at(1), dialog);
    menu->setParent(window, Qt::Widget);
    menu->move(20, 20);
    menu->show();
    return window;
}

DESKTOP_PICTURE(desktopInvitation) {
    auto *window = new Window(scene);
    window->open(new InvitationView(roomData()));
    return window;
}

DESKTOP_PICTURE(desktopAboutMeeting) {
    auto *window = new Window(scene);
    window->open(new AboutMeetingView(roomData()));
    return window;
}

DESKTOP_PICTURE(desktopAboutSystem) {
    auto *window = new Window(scene);
    window->open(new AboutSystemView);
    return window;
}

DESKTOP_PICTURE(desktopConnection) {
    auto *window = new Window(scene);
    auto *button = new ConnetionUtilsComponent;
    button->setParent(window);
    button->move(scene.size.width() - 60, 10);
    QTimer::singleShot(0, button, [button] {
        button->click();
        emit PingUtil::instance().pingStatus({{}, 300, {}});
    });
    return window;
}

DESKTOP_PICTURE(desktopSettingsCamera) {
    auto *window = new Window(scene);
    devices();
    auto *dialog = window->open(new SettingsView(SettingsView::Camera));
    press(dialog, text("controlpanel", "btnPreview"));
    const QImage face = QImage::fromData(room::portrait(2)).convertToFormat(QImage::Format_RGB32);
    emit TranslationSettingsManager::instance().camera()->frameTaken(media::Frame(face));
    return window;
}

DESKTOP_PICTURE(desktopSettingsCameraOwnValues) {
    auto *window = new Window(scene);
    devices();
    press(window->open(new SettingsView(SettingsView::Camera)), text("controlpanel", "modeManual"));
    return window;
}

DESKTOP_PICTURE(desktopSettingsMicrophone) {
    auto *window = new Window(scene);
    devices();
    window->open(new SettingsView(SettingsView::Microphone));
    return window;
}

DESKTOP_PICTURE(desktopSettingsMicrophoneOwnValues) {
    auto *window = new Window(scene);
    devices();
    press(window->open(new SettingsView(SettingsView::Microphone)), text("controlpanel", "modeManual"));
    return window;
}

DESKTOP_PICTURE(desktopSettingsOfSomebodyElse) {
    auto *window = new Window(scene);
    const auto user = std::make_shared<userslist::UserVO>();
    user->id = "1";
    user->name = "Anna Lindholm";
    window->modules.usersList.model()->updateUsers({user});
    window->open(new UserSettingsView("1", devices(true)));
    return window;
}

DESKTOP_PICTURE(desktopProfile) {
    auto *window = new Window(scene);
    window->open(new PersonalDataView(gallery::ownProfile(scene)));
    return window;
}

DESKTOP_PICTURE(desktopProfileFaults) {
    auto *window = new Window(scene);
    window->open(new PersonalDataView(gallery::faultyProfile(scene)));
    return window;
}

DESKTOP_PICTURE(desktopDialogOnAnother) {
    auto *window = new Window(scene);
    window->open(new UserInfo(gallery::ownProfile(scene), "1"));
    window->open(new PersonalDataView(gallery::ownProfile(scene)));
    return window;
}

DESKTOP_PICTURE(desktopUserInfo) {
    auto *window = new Window(scene);
    window->open(new UserInfo(gallery::ownProfile(scene), "1"));
    return window;
}
