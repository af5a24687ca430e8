#include "Program.h"
#include "desktop/BroadcastUtils.h"
#include "desktop/conference/AddUserStream.h"
#include "desktop/conference/TranslationRenderer.h"
#include "desktop/conference/TranslationsArea.h"
#include "desktop/userslist/UsersGrid.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/conference/views/SimpleBroadcastingRenderer.h"
#include "platform/media/VideoDisplay.h"
#include "platform/widgets/desktop/Menus.h"
#include "room/Performer.h"
#include "room/Pictures.h"
#include "support/Suite.h"

#include <QPlainTextEdit>
#include <QSlider>

using namespace palvant;
using conference::SimpleBroadcastingRenderer;
using desktop::TranslationRenderer;
using room::Performer;
using room::Room;
using test::Program;

namespace {

// A participant at a computer, in a room where Ann, Bea and Cem broadcast.
struct Meeting {
    explicit Meeting(const QString &role = room::Permissions::HOST) {
        room.personalData.role = role;
        for (const QString name : {"Ann", "Bea", "Cem", "Dora"})
            room.usersList.add({.id = name.toLower(), .name = name});
        for (const QString id : {"ann", "bea", "cem"})
            performers.push_back(std::make_unique<Performer>(
                room, id, QImage::fromData(room::portrait(int(performers.size())))));
        program.emplace(room.link());
    }
    bool enter() {
        return program->waitForRoom() && test::waitFor([this] { return tiles().size() == 3; });
    }

    // The tiles in their order on the screen. A tile that is moved up comes first.
    QList<TranslationRenderer *> tiles() {
        auto all = program->window().findChildren<TranslationRenderer *>();
        std::ranges::sort(all, {}, [](const TranslationRenderer *tile) {
            const QPoint place = tile->mapTo(tile->window(), QPoint());
            return std::tuple(!tile->data()->movedUp(), place.y(), place.x());
        });
        return all;
    }
    QString names() {
        CommitPass::validateNow();
        QStringList all;
        for (const TranslationRenderer *tile : tiles())
            all << tile->data()->name;
        return all.join(' ');
    }
    media::VideoDisplay *display(int tile) { return tiles().value(tile)->findChild<media::VideoDisplay *>(); }
    void drag(QWidget *from, QWidget *to) {
        QWindow *window = program->window().windowHandle();
        const auto picture = [](QWidget *tile) {
            return tile->mapTo(tile->window(), QPoint(tile->width() / 2, tile->height() * 9 / 10));
        };
        QTest::mousePress(window, Qt::LeftButton, {}, picture(from));
        QTest::mouseMove(window, (picture(from) + picture(to)) / 2);
        QTest::mouseMove(window, picture(to));
        QTest::mouseRelease(window, Qt::LeftButton, {}, picture(to));
    }

    Room room;
    std::vector<std::unique_ptr<Performer>> performers;
    std::optional<Program> program;
};

} // namespace

class ConferenceWindowTest final : public QObject {
    Q_OBJECT

private slots:
    // A place goes on playing when it is moved up, comes back, or changes places with another one.
    void nobodyIsInterrupted() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        QTRY_VERIFY(!meeting.display(1)->frame().isNull());
        const QString before = meeting.names();
        const media::VideoDisplay *display = meeting.display(1);
        const QString up = meeting.tiles().at(1)->data()->streamId;
        meeting.room.call("conference", "changeSettingsParameter", {"movedUp", up});
        QTRY_COMPARE(meeting.display(0), display);
        QVERIFY(meeting.tiles().at(0)->height() > meeting.tiles().at(1)->height());
        QVERIFY(!display->frame().isNull());
        meeting.room.call("conference", "changeSettingsParameter", {"movedUp", ""});
        QTRY_COMPARE(meeting.display(1), display);
        QCOMPARE(meeting.names(), before);

        meeting.drag(meeting.tiles().at(0), meeting.tiles().at(1));
        QTRY_COMPARE(meeting.names(), "Bea Ann Cem");
        QCOMPARE(meeting.display(0), display);
        QCOMPARE(meeting.room.streams.plays().size(), 3);
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    // Two tiles fit beside each other even in the smallest window.
    void twoStandBesideEachOther() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.room.conference.broadcast("cem", false, false);
        meeting.program->window().resize(900, 600);
        QTRY_COMPARE(meeting.names(), "Ann Bea");
        const auto isSeen = [](const TranslationRenderer *tile) {
            return tile->visibleRegion().boundingRect() == tile->rect();
        };
        QTRY_VERIFY(isSeen(meeting.tiles().at(0)) && isSeen(meeting.tiles().at(1)));
    }

    void whoLeavesTakesTheFocusedButtonAlong() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        TranslationRenderer *tile = meeting.tiles().at(1);
        tile->setFocus(Qt::TabFocusReason);
        auto *button = tile->findChild<QAbstractButton *>();
        QTRY_VERIFY(button->isVisible());
        button->setFocus(Qt::TabFocusReason);
        QCOMPARE(QApplication::focusWidget(), button);
        meeting.room.conference.broadcast("bea", false, false);
        QTRY_COMPARE(meeting.names(), "Ann Cem");
    }

    // With pre-moderation, a host chooses who broadcasts in a place. The place changes when the server
    // answers.
    void aHostChoosesWhoBroadcasts() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        PVAPI::addTranslationWindow();
        QTRY_COMPARE(meeting.tiles().size(), 4);
        const auto free = meeting.tiles().at(3);
        QCOMPARE(free->data()->userId(), "");
        const auto grid = [&]() -> desktop::UsersGrid * {
            for (auto *grid : meeting.program->window().findChildren<desktop::UsersGrid *>()) {
                if (grid->accessibleName() == "Who is to broadcast here?")
                    return grid;
            }
            return nullptr;
        };
        // Without pre-moderation, a tap on the free place opens nothing.
        test::tap(free, QPoint(free->width() / 2, free->height() * 4 / 10));
        PVAPI::setConferenceModeration("preModeration");
        QTRY_COMPARE(PVAPI::getConferenceModeration(), "preModeration");
        QVERIFY(!grid());
        test::tap(free, QPoint(free->width() / 2, free->height() * 4 / 10));
        QTRY_VERIFY(grid());
        const QPointer<desktop::UsersGrid> first = grid();
        desktop::AddUserStream::showFor(*free->data()); // the second click of a double click
        QTRY_VERIFY(!first);
        QVERIFY(grid());
        QStringList candidates;
        for (int row = 0; row < grid()->users->rowCount(); ++row)
            candidates << grid()->users->at(grid()->users->index(row, 0))->id;
        QVERIFY(candidates.contains("dora") && !candidates.contains("ann"));

        meeting.room.hold("conference.updateTranslationWindow");
        grid()->setCurrentIndex(grid()->users->index(int(candidates.indexOf("dora")), 3));
        QTest::keyClick(grid(), Qt::Key_Return);
        const QVariantList slot =
            meeting.room.waitFor("conference.updateTranslationWindow").arguments.first().toList();
        QCOMPARE(slot, QVariantList({free->data()->streamId(), "dora"}));
        QCOMPARE(free->data()->userId(), "");
        meeting.room.release("conference.updateTranslationWindow");
        QTRY_COMPARE(free->data()->userId(), "dora");
        QTRY_VERIFY(!grid());
        QCOMPARE(meeting.room.complaints(), QStringList());
    }

    void aDoubleClickOnANameChooses() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        desktop::AddUserStream::showFor(*meeting.tiles().at(0)->data());
        QWidget &window = meeting.program->window();
        QTRY_VERIFY(window.findChild<desktop::AddUserStream *>());
        auto *grid = window.findChild<desktop::AddUserStream *>()->findChild<desktop::UsersGrid *>();
        const QModelIndex name = grid->users->index(0, desktop::UsersGrid::NameColumn);
        const QString id = grid->users->at(name)->id;
        QTest::mouseDClick(window.windowHandle(), Qt::LeftButton, {},
                           grid->viewport()->mapTo(&window, grid->visualRect(name).center()));
        const QVariantList slot =
            meeting.room.waitFor("conference.updateTranslationWindow").arguments.first().toList();
        QCOMPARE(slot.value(1), id);
    }

    void aHostTurnsOffAMicrophoneFromThePicture() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        meeting.tiles().first()->setFocus(Qt::TabFocusReason); // shows the buttons
        QVERIFY(meeting.program->user.press("Actions"));
        const QList<QAction *> entries = QApplication::activePopupWidget()->actions();
        const auto stop = std::ranges::find(entries, "Turn off the microphone...", &QAction::text);
        QVERIFY(stop != entries.end());
        (*stop)->trigger();
        closeMenus();
        QVERIFY(meeting.program->user.press("Turn off"));
        QCOMPARE(meeting.room.waitFor("conference.stopUserMicrophone").arguments, QVariantList{"ann"});
    }

    // Otherwise its entries would seem to be about whoever broadcasts in the place now.
    void theMenuOfAPlaceClosesWhenAnotherHostChangesIt() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        TranslationRenderer *const tile = meeting.tiles().first();
        tile->setFocus(Qt::TabFocusReason); // shows the buttons
        QVERIFY(meeting.program->user.press("Actions"));
        QVERIFY(QApplication::activePopupWidget());
        const auto place = tile->data()->clone();
        place->userId = "dora";
        PVAPI::updateTranslationWindow(*place);
        QTRY_COMPARE(meeting.names(), "Dora Bea Cem");
        QVERIFY(!QApplication::activePopupWidget());
    }

    // If a participant switches off the sound or the picture of a place, only this participant is affected.
    // The server isn't told.
    void whatIsReceived() {
        Meeting meeting(room::Permissions::LISTENER);
        QVERIFY(meeting.enter());
        meeting.room.forget();
        const auto &slot = meeting.tiles().at(0)->data();
        meeting.tiles().at(0)->setFocus();
        QVERIFY(!meeting.program->user.find("Close this place"));
        QVERIFY(meeting.program->user.press("Mute for me: the others still hear this participant"));
        QVERIFY(!slot->receiveAudio());
        const auto *picture = meeting.tiles().at(0)->findChild<SimpleBroadcastingRenderer *>();
        const QString muted = "You have muted this participant for yourself"; // stays in sight
        QCOMPARE(picture->accessibleDescription(), muted);
        QVERIFY(meeting.program->user.press("Unmute for me"));
        QVERIFY(slot->receiveAudio());
        QVERIFY(picture->accessibleDescription() != muted);
        QTRY_VERIFY(meeting.display(0)->isVisible());
        QVERIFY(meeting.program->user.press("Hide the picture for me"));
        QVERIFY(!meeting.display(0)->isVisible());
        QCOMPARE(meeting.room.commands(), QStringList());
    }

    // To find a fault, technical figures can be shown over each picture.
    void figuresOfAStream() {
        Meeting meeting;
        QVERIFY(meeting.enter());
        const auto &stream = meeting.tiles().at(0)->data()->netStream();
        QCOMPARE(stream->bufferTime(), 0.);
        PVAPI::showBroadcastingInfo();
        const auto *figures = meeting.tiles().at(0)->findChild<QPlainTextEdit *>();
        QVERIFY(figures);
        QTRY_VERIFY(figures->toPlainText().contains("name: stream$ann\n"));
        QTRY_VERIFY(figures->toPlainText().contains(QRegularExpression("\n    videoByteCount: [1-9]")));
        auto *slider = meeting.tiles().at(0)->findChild<desktop::BroadcastUtils *>()->findChild<QSlider *>();
        slider->setValue(15);
        QCOMPARE(stream->bufferTime(), 1.5);
        stream->setBufferTime(0.2);
        QTRY_COMPARE(slider->value(), 2);
        PVAPI::hideBroadcastingInfo();
        QVERIFY(!meeting.tiles().at(0)->findChild<QPlainTextEdit *>());
    }

    void placesOfTiles_data() {
        QTest::addColumn<int>("count");
        QTest::addColumn<QSize>("room");
        for (const int count : {1, 2, 4, 9, 16}) {
            for (const QSize &room : {QSize(280, 220), QSize(640, 400), QSize(1280, 720)})
                QTest::addRow("%d at %d", count, room.width()) << count << room;
        }
    }
    // Whether a place is moved up or not, each tile can be seen or scrolled to, and no tile lies on another
    // one.
    void placesOfTiles() {
        QFETCH(int, count);
        QFETCH(QSize, room);
        Program program;
        conference::ConferenceModel &model = PVAPI::conferenceGetConferenceModel();
        std::vector<conference::TranslationPointer> windows;
        for (int i = 0; i < count; ++i) {
            windows.push_back(std::make_shared<conference::TranslationVO>());
            windows.back()->streamId = QString::number(i);
        }
        model.addWindows(windows);
        desktop::TranslationsArea area;
        area.resize(room);
        area.show();
        for (const QString up : {"", "0", ""}) {
            model.setSelectedOT(up);
            QList<QRect> places;
            QSet<int> widths;
            for (const auto *tile : area.findChildren<TranslationRenderer *>()) {
                QVERIFY(tile->isVisible());
                QVERIFY(tile->width() >= 134 && tile->height() >= 100);
                QVERIFY(std::abs(tile->width() * 3 - tile->height() * 4) <= 8);
                QVERIFY(tile->parentWidget()->rect().contains(tile->geometry()));
                const QWidget *const seen =
                    tile->parentWidget() == &area ? &area : tile->parentWidget()->parentWidget();
                const QRect place = QRect(tile->mapTo(&area, QPoint()), tile->size()) &
                                    QRect(seen->mapTo(&area, QPoint()), seen->size());
                for (const QRect &other : std::as_const(places))
                    QVERIFY(!place.intersects(other));
                places << place;
                if (!tile->data()->movedUp())
                    widths << tile->width();
            }
            QCOMPARE(places.size(), count);
            QCOMPARE(widths.size(), count > 1 || up.isEmpty() ? 1 : 0);
        }
    }
};

PALVANT_SUITE(ConferenceWindowTest)
#include "ConferenceWindowTest.moc"
