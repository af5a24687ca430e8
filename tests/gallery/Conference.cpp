/*
 * Draws the phone's conference panel with different numbers of places. A Stage creates its modules
 * and the view first; each add() then appends a window to the conference model, with a user unless
 * the place is free, and sends a drawn face as a frame of video. The user's own picture goes
 * through the camera, that of the others through the stream of their window. One picture also
 * moves the stepped clock on without sending new frames.
 */
#include "core/translationsettings/TranslationSettingsManager.h"
#include "gallery/Gallery.h"
#include "lib/clock/Clock.h"
#include "mobile/conference/ConferenceView.h"
#include "modules/Modules.h"

#include "platform/media/Devices.h"

#include "room/Pictures.h"

using namespace palvant;
using namespace palvant::conference;
using userslist::UserVO;

namespace {

// The panel with the video pictures, and its room. Drawn faces take the place of the streams.
class Stage : public QWidget {
public:
    explicit Stage(const gallery::Scene &scene) : isRussian(scene.language == "ru") {
        // The kind is switched before the view is created, so the view is built with the test
        // devices.
        media::Devices::instance().use(media::Devices::Kind::Test);
        // A call of add() with this id stands for the user.
        modules.personalData.model()->userId = "own";
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(0, 0, 0, 0);
        column->addWidget(new mobile::ConferenceView);
    }

    // `devices` holds the states of microphone and camera: "+" is on, "-" is off. An empty name adds a free
    // place.
    void add(const QString &english, const QString &russian = {}, const QString &devices = "++",
             const QString &id = {}) {
        ConferenceModel &model = *modules.conference.model();
        // Counts the windows so far, free places included. The number serves as stream id, as the
        // user's id if none is given, and as the choice of the face.
        const int number = int(model.translationWindowsList.size());
        const auto window = std::make_shared<TranslationVO>();
        window->streamId = QString::number(number);
        if (!english.isEmpty()) {
            const auto user = std::make_shared<UserVO>();
            user->id = id.isEmpty() ? window->streamId : id;
            user->name = isRussian ? russian : english;
            // Both characters are read, so `devices` needs two of them whenever there is a name.
            user->audioStatus = devices[0] == '+' ? UserVO::ON : UserVO::OFF;
            user->videoStatus = devices[1] == '+' ? UserVO::ON : UserVO::OFF;
            modules.usersList.model()->updateUsers({user});
            window->userId = user->id;
        }
        model.addWindows({window});
        const media::Frame frame(portrait(number));
        // The frames are sent after addWindows(), since a signal reaches only receivers that are
        // already connected. An id marks the user's own window: its states go into the model too,
        // and the camera delivers a frame even with "-", while for others a camera that is off
        // sends none.
        if (!id.isEmpty()) {
            model.askedAudio = model.translatingAudio = devices[0] == '+';
            model.askedVideo = model.translatingVideo = devices[1] == '+';
            emit TranslationSettingsManager::instance().camera()->frameTaken(frame);
        } else if (!english.isEmpty() && devices[1] == '+') {
            emit window->netStream()->playback().frameDue(frame);
        }
    }

    // Declared before the modules, so it exists before they are created and is destroyed after
    // them.
    SteppedClock clock;

private:
    static QImage portrait(int number) {
        const QImage face = QImage::fromData(room::portrait(number));
        QImage image(640, 480, QImage::Format_RGB32);
        // The corner colour of the face continues into the strips that the face leaves free.
        image.fill(face.pixelColor(2, 2));
        // A square of 520 in a picture of 640 x 480 leaves 60 at each side and loses 20 at the top
        // and 20 at the bottom.
        QPainter(&image).drawImage(QRect(60, -20, 520, 520), face);
        return image;
    }

    const bool isRussian;
    Modules modules;
};

} // namespace

PICTURE(conferenceOfOne) {
    auto *stage = new Stage(scene);
    stage->add("Anna Peterson", "Анна Петрова");
    return stage;
}

PICTURE(conferenceOfTwo) {
    auto *stage = new Stage(scene);
    stage->add("Anna Peterson", "Анна Петрова");
    stage->add("Ada Lovelace", "Ада Лавлейс", "-+", "own");
    return stage;
}

PICTURE(conferenceOfFour) {
    auto *stage = new Stage(scene);
    stage->add("Anna Peterson", "Анна Петрова");
    stage->add("Boris Klimov", "Борис Климов", "+-");
    stage->add("");
    stage->add("Ada Lovelace", "Ада Лавлейс", "+-", "own");
    return stage;
}

PICTURE(conferenceOfNine) {
    auto *stage = new Stage(scene);
    stage->add("Anna Peterson", "Анна Петрова");
    stage->add("Ada Lovelace", "Ада Лавлейс", "++", "own");
    stage->add("Boris Klimov", "Борис Климов", "-+");
    stage->add("Margaret Featherstonehaugh-Cholmondeley", "Дарья Константинопольская-Вознесенская");
    stage->add("محمد الأمين", "محمد الأمين", "+-");
    stage->add("");
    // Fills the last three of the nine places. Guest 0 has the microphone off, the other two have
    // it on.
    for (int i = 0; i < 3; ++i)
        stage->add("Guest " + QString::number(i), "Гость " + QString::number(i), i ? "++" : "-+");
    return stage;
}

// The streams have stopped, so the pictures stand still.
PICTURE(conferenceStandingStill) {
    // PICTURE defines a function that can be called by its name. The cast holds because
    // conferenceOfTwo returns a Stage.
    auto *stage = static_cast<Stage *>(conferenceOfTwo(scene));
    stage->clock.step(200);
    return stage;
}
