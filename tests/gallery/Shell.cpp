/*
 * Shows the screens of the phone client inside a navigator that also holds the modules, the
 * manager and a local server. Many pictures build on others: they call one, cast the widget that
 * it returns back to the shell, and then change a model or press a button. A change to an early
 * picture therefore shows in those that start from it; the camera list, for example, comes from
 * the settings, which come from the login. The casts are unchecked, so a picture that others
 * extend must go on returning a Shell.
 */
#include "gallery/Profile.h"
#include "lib/store/Storage.h"
#include "mobile/GeneralView.h"
#include "mobile/LoginView.h"
#include "mobile/MobileManager.h"
#include "mobile/SplashScreen.h"
#include "mobile/authorization/AuthorizationView.h"
#include "mobile/personaldata/PersonalDataView.h"
#include "modules/Modules.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "platform/widgets/CommitPass.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/phone/Navigator.h"
#include "support/Phone.h"

#include <QRadioButton>
#include <QTcpServer>

using namespace palvant;
using namespace palvant::mobile;
using namespace palvant::personaldata;

namespace {

// The phone client with all that its views need.
class Shell : public Navigator {
public:
    // The system picks a free port, so the server must listen before the address is put together.
    // Nothing here answers a client, so a connection is accepted but stays without a reply.
    explicit Shell(const gallery::Scene &scene) {
        resize(scene.size);
        silent.listen(QHostAddress::LocalHost);
        manager->settings.serverAddress = QString("http://127.0.0.1:%1/m").arg(silent.serverPort());
        manager->settings.userCode = "428-711";
    }
    // The views go first, while the modules and the manager still exist: members are destroyed
    // after this body, and child widgets later still, by the base class. Views that were released
    // with deleteLater() wait for an event, so those events are delivered here.
    ~Shell() override {
        phone.hideKeyboard();
        popAll();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }

    // The participant types: the soft keyboard covers the lower part of a small phone.
    QWidget *typing() {
        // Takes the last text input of the shell, so a view with at least one must have been
        // pushed.
        whenCreated(this, [this] {
            findChildren<RoundedTextInput *>().last()->setFocus();
            phone.showKeyboard(160);
        });
        return this;
    }

    // Finds a button by the start of its accessible name or by its whole text, and the first match
    // wins. A name that begins like another one can thus find the wrong button. Without a match
    // the program ends, so a renamed button can't lead to a picture of the wrong state.
    QPushButton *button(const QString &name) const {
        for (QPushButton *one : findChildren<QPushButton *>()) {
            if (one->accessibleName().startsWith(name) || one->text() == name)
                return one;
        }
        qFatal("no button %s", qPrintable(name));
    }
    void press(const char *key) const { button(text("mobile", key))->click(); }

    // The cast is unchecked: the current device must be a test::Phone, like the one that main()
    // creates before it draws. All shells share it.
    test::Phone &phone = static_cast<test::Phone &>(Device::instance());
    QTemporaryDir storage;
    Modules modules;
    PopUpLayer *layer = new PopUpLayer(this);
    // The comma sets the storage directory before the manager is made. The folder must be declared
    // above, as members are created in this order; they are destroyed in reverse, so the manager
    // goes before the modules and the folder.
    std::unique_ptr<MobileManager> manager =
        (Storage::setDirectory(storage.path()), std::make_unique<MobileManager>(this));
    QTcpServer silent;
};

} // namespace

PICTURE(splashScreen) {
    return new SplashScreen;
}

PICTURE(login) {
    auto *shell = new Shell(scene);
    shell->pushView(new LoginView);
    return shell;
}

PICTURE(loginTyping) {
    return static_cast<Shell *>(login(scene))->typing();
}

PICTURE(loginConnecting) {
    auto *shell = new Shell(scene);
    // Set before the login view is made, so that the view finds it from the start. As the server
    // is silent, an attempt to connect gets no answer.
    shell->manager->autoConnect = true;
    shell->pushView(new LoginView);
    return shell;
}

PICTURE(loginWithoutAddress) {
    auto *shell = new Shell(scene);
    // Takes back what the constructor has filled in, before the view can read it.
    shell->manager->settings.serverAddress = QString();
    shell->manager->settings.userCode = QString();
    shell->pushView(new LoginView);
    return shell;
}

PICTURE(signIn) {
    auto *shell = new Shell(scene);
    shell->modules.authorization.model()->reqPass = true;
    shell->modules.authorization.model()->anonym = true;
    shell->pushView(new AuthorizationView);
    return shell;
}

PICTURE(signInWithoutPassword) {
    auto *shell = static_cast<Shell *>(signIn(scene));
    // Nothing has been typed yet, so the form is sent as it was opened.
    shell->press("signIn");
    return shell;
}

PICTURE(signInTyping) {
    return static_cast<Shell *>(signInWithoutPassword(scene))->typing();
}

PICTURE(profile) {
    auto *shell = new Shell(scene);
    shell->modules.personalData.model()->myProfile = gallery::faultyProfile(scene);
    shell->pushView(new PersonalDataView);
    return shell;
}

PICTURE(profileTyping) {
    return static_cast<Shell *>(profile(scene))->typing();
}

PICTURE(settings) {
    auto *shell = static_cast<Shell *>(login(scene));
    // Replaces the local address, whose port can differ from run to run and would change the
    // picture.
    shell->manager->settings.serverAddress = "https://meet.example.org/m";
    shell->manager->showSettings();
    return shell;
}

PICTURE(settingsLanguages) {
    auto *shell = static_cast<Shell *>(settings(scene));
    shell->press("language");
    return shell;
}

PICTURE(settingsCameras) {
    auto *shell = static_cast<Shell *>(settings(scene));
    shell->press("camera");
    return shell;
}

PICTURE(room) {
    auto *shell = new Shell(scene);
    shell->pushView(new GeneralView);
    return shell;
}

PICTURE(roomWithFaces) {
    auto *shell = static_cast<Shell *>(room(scene));
    // Changes the existing permission objects in place, unlike show(), which hands new ones to the
    // model.
    for (const char *right : {"conferenceCameraPublishPerm", "conferenceMicrophonePublishPerm"})
        ModelsFacade::getOwnPermissionByName(right)->value = true;
    shell->modules.conference.model()->askedAudio = true;
    for (const QString name : {"Anna Peterson", "Boris Klimov"}) {
        const auto user = std::make_shared<userslist::UserVO>();
        // One text is the name and the id of the user, and also the user and stream id of the
        // window. These must agree, as they link the window to the person. The user is added
        // first, so the window refers to somebody known.
        user->id = user->name = name;
        user->audioStatus = userslist::UserVO::ON;
        shell->modules.usersList.model()->updateUsers({user});
        const auto window = std::make_shared<conference::TranslationVO>();
        window->streamId = window->userId = name;
        shell->modules.conference.model()->addWindows({window});
    }
    return shell;
}

PICTURE(roomWithFacesAndChat) {
    auto *shell = static_cast<Shell *>(roomWithFaces(scene));
    shell->press("chat");
    return shell;
}

// Shows an area. The participant has the permission to share, too.
template<class Area>
static std::shared_ptr<Area> show(Shell *shell) {
    // Two of these rights are already on after roomWithFaces(), but room() leaves them alone, and
    // pictures start from either.
    std::vector<permissions::PermissionPointer> rights;
    for (const char *name : {"shareContentSharing", "shareDrawing", "sharePointer",
                             "conferenceCameraPublishPerm", "conferenceMicrophonePublishPerm"}) {
        rights.push_back(std::make_shared<permissions::PermissionVO>());
        rights.back()->name = name;
        rights.back()->value = true;
    }
    shell->modules.permissions.model()->updateOwnPermissions(rights);
    const auto area = std::make_shared<Area>();
    const auto window = std::make_shared<share::ShareWindowVO>();
    // The window picks its area by id, so both get the same one. The area is in the list before
    // the window reaches the model. Callers get the same object and fill it in afterwards, while
    // the room already shows it.
    area->id = window->selectedAreaId = "area";
    window->shareAreasList.append(area);
    shell->modules.share.model()->addOrUpdateWindows({window});
    return area;
}

// Adds a whiteboard with one ellipse and the pointer of another person. The pointer names a user
// who exists after roomWithFaces(), but not when the shell comes straight from room().
static Shell *showWhiteboard(Shell *shell) {
    const auto area = show<share::WhiteBoardShareArea>(shell);
    const auto block = std::make_shared<whiteboard::BlockModel>();
    auto shape =
        std::make_shared<whiteboard::ShapeModel>(whiteboard::ToolModel("ellipse"), QPointF(200, 150));
    shape->tool.color = 0xC9432F;
    shape->tool.width = 6;
    shape->pointsList = {{0, 0}, {400, 300}};
    block->activeLayer()->shapesList.append(shape);
    area->whiteBoardBlocks.assign({block});
    area->cursorModel.x = area->cursorModel.y = 0.5;
    area->cursorModel.userId = "Anna Peterson";
    area->cursorModel.isVisible = true;
    return shell;
}

PICTURE(roomWithWhiteboard) {
    return showWhiteboard(static_cast<Shell *>(roomWithFaces(scene)));
}

PICTURE(roomDrawing) {
    auto *shell = showWhiteboard(static_cast<Shell *>(room(scene)));
    shell->button(text("whiteboard", "marker"))->click();
    return shell;
}

PICTURE(roomDrawingBesideFaces) {
    auto *shell = static_cast<Shell *>(roomWithWhiteboard(scene));
    shell->button(text("whiteboard", "pen"))->click();
    return shell;
}

PICTURE(roomWithBanner) {
    auto *shell = static_cast<Shell *>(roomWithFaces(scene));
    const auto area = show<share::BannerShareArea>(shell);
    area->text =
        scene.language == "ru" ? "Осенняя встреча\n14 октября, 18:00" : "Autumn meeting\n14 October, 6 pm";
    area->fontSize = 20;
    area->link = "https://example.org/";
    return shell;
}

PICTURE(roomWithHiddenDocument) {
    auto *shell = static_cast<Shell *>(roomWithFaces(scene));
    const auto area = show<share::DocumentShareArea>(shell);
    area->resource = "none";
    area->hidden = true;
    // This must follow show(), which has just granted the right.
    shell->modules.permissions.model()->getOwnPermissionByName("shareContentSharing")->value = false;
    return shell;
}

PICTURE(roomWithManyPages) {
    auto *shell = static_cast<Shell *>(roomWithFaces(scene));
    const auto area = show<share::DocumentShareArea>(shell);
    area->resource = "none";
    area->totalPages = 48;
    area->currentPage = 20;
    // Pages count from 0 in the model and from 1 on the button, so page 20 reads 21. Change these
    // texts together with the numbers above, or button() finds nothing and ends the program.
    shell->button(text("mobile", "pageOf", {"21", "48"}))->click();
    return shell;
}

PICTURE(roomToManage) {
    auto *shell = static_cast<Shell *>(roomWithBanner(scene));
    shell->press("manageShare");
    return shell;
}

PICTURE(microphoneVolume) {
    auto *shell = static_cast<Shell *>(roomWithFaces(scene));
    shell->press("volume");
    return shell;
}

PICTURE(settingsManyCameras) {
    auto *shell = static_cast<Shell *>(settings(scene));
    // The phone outlives this picture, so its cameras are copied here and put back below. The list
    // must be read during the click, since the old cameras return right after it.
    const auto before = shell->phone.lenses;
    shell->phone.lenses = {
        {"Integrated camera with a name that is longer than any window of a phone is wide"}};
    for (const char *room : {"Hall", "Library", "Studio", "Workshop", "Garden", "Roof"})
        shell->phone.lenses.append({room});
    shell->press("camera");
    shell->phone.lenses = before;
    return shell;
}
