#include "desktop/record/AboutRecordPopup.h"
#include "desktop/record/PlaybackControl.h"
#include "gallery/Window.h"
#include "lib/texts/FlexLocalizer.h"
#include "platform/widgets/ScrubBar.h"

#include <QApplication>

using namespace palvant;

namespace {

// The window of the replay, with the control bar below the room.
class Replay : public gallery::Window {
public:
    explicit Replay(const gallery::Scene &scene) : Window(scene) {
        PlayerType::setType(PlayerType::ONLINE_REPLAY);
        for (const LocalePointer &locale : FlexLocalizer::instance().localesList)
            modules.controlPanel.model()->locales.append(locale);
        const auto info = std::make_shared<record::RecordInfo>();
        info->scopeCaption = "Project meeting: what we have learned, and what comes next";
        info->startDate = QDateTime({2015, 10, 1}, {12, 0});
        info->endDate = QDateTime({2015, 10, 1}, {13, 24, 7});
        model.recordInfo = info;
        model.duration = info->getDuration();
        model.currentTime = 2'345'000;
        auto *column = new QVBoxLayout(this);
        column->setContentsMargins(0, 0, 0, 0);
        column->addStretch();
        column->addWidget(bar = new desktop::PlaybackControl);
    }

    // While a replay seeks, the sound is off, also in the pictures that follow.
    ~Replay() override { model.seeking = false; }

    record::RecordModel &model = *modules.record.model();
    desktop::PlaybackControl *bar;
};

} // namespace

DESKTOP_PICTURE(desktopReplayStands) {
    auto *replay = new Replay(scene);
    QTimer::singleShot(0, replay, [slider = replay->bar->scrubBar] { // moves the mouse over the slider
        const QPointF place = slider->rect().center();
        QMouseEvent move(QEvent::MouseMove, place, slider->mapToGlobal(place), Qt::NoButton, {}, {});
        QApplication::sendEvent(slider, &move);
    });
    return replay;
}

DESKTOP_PICTURE(desktopReplayPlays) {
    auto *replay = new Replay(scene);
    replay->model.setPlaying(true);
    return replay;
}

DESKTOP_PICTURE(desktopReplaySeeks) {
    auto *replay = new Replay(scene);
    replay->model.rewindTo = 4'000'000;
    replay->model.seeking = true;
    return replay;
}

DESKTOP_PICTURE(desktopAboutRecording) {
    auto *replay = new Replay(scene);
    replay->open(new desktop::AboutRecordPopup);
    return replay;
}
