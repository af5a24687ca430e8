#include "platform/media/FilmPlayer.h"
#include "platform/media/Devices.h"
#include "support/GoFirst.h"
#include "support/Heard.h"
#include "support/PublicPrograms.h"
#include "support/Suite.h"
#include "support/WebFile.h"

#include <sanitizer/allocator_interface.h>

namespace palvant::media {

// The films of these tests tell their own time: the pictures become brighter and brighter, and each second
// has a higher tone.
class FilmPlayerTest : public QObject {
    Q_OBJECT

private slots:
    void initTestCase();
    void playsKindsOfFilms_data();
    void playsKindsOfFilms();
    void playsNothingElse_data();
    void playsNothingElse();
    void aSmallFilmTakesLittleMemory();
    void showsThePictureOfEachPlace_data();
    void showsThePictureOfEachPlace();
    void seeksWithoutTheWholeFile_data();
    void seeksWithoutTheWholeFile();
    void keepsToTheClock();
    void aPausedFilmShowsItsPlace();

private:
    QString film(const QString &name, const QString &arguments) {
        const QString path = m_directory.filePath(name);
        if (!QFile::exists(path) && !test::run("ffmpeg", "-v error -y " + arguments + ' ' + path))
            qFatal("no film");
        return path;
    }
    QString longFilm(const QString &name = "long.mp4") { return film(name, pictures(20) + sound(20) + kMp4); }

    static QString pictures(int seconds) {
        return QString("-f lavfi -i color=white:size=320x240:rate=25:duration=%1,format=yuv420p,fade=d=20 ")
            .arg(seconds);
    }
    static QString sound(int seconds) {
        return QString("-f lavfi -i aevalsrc='0.5*sin(2*PI*(400+100*floor(t))*t)':s=48000:d=%1 ")
            .arg(seconds);
    }
    static inline const QString kMp4 = "-c:v libx264 -preset ultrafast -g 50 -c:a aac -b:a 128k ";

    // The time in the film that is seen or heard now, in seconds. -1: nothing is seen or heard.
    static double seen(const Playback &player) {
        const QImage image = player.frame().image();
        return image.isNull() ? -1 : qGray(image.pixel(160, 120)) * 20 / 255.;
    }
    static int heard() {
        for (int second = 0; second < 20; ++second) {
            if (test::heardTone(400 + 100 * second) > 0.3)
                return second;
        }
        return -1;
    }
    // A busy computer is late now and then. So this only has to hold at one of many moments.
    static bool isInStep(const FilmPlayer &player, bool isSeen = true, bool isHeard = true) {
        const double time = player.time();
        return (!isSeen || std::abs(seen(player) - time) < 0.25) && (!isHeard || heard() == int(time));
    }

    QTemporaryDir m_directory;
};

void FilmPlayerTest::initTestCase() {
    test::goFirst();
    Devices::instance().use(Devices::Kind::Test);
}

void FilmPlayerTest::playsKindsOfFilms_data() {
    QTest::addColumn<QString>("name");
    QTest::addColumn<QString>("arguments");
    QTest::addColumn<bool>("isSeen");
    QTest::addColumn<bool>("isHeard");
    const auto row = [](const char *name, const QString &arguments, bool isSeen = true, bool isHeard = true) {
        QTest::newRow(name) << name << arguments << isSeen << isHeard;
    };
    const QString both = pictures(3) + sound(3);
    row("film.mp4", both + kMp4);
    row("streamed.mp4", both + "-c:v libx264 -bf 3 -c:a aac -movflags faststart ");
    row("film.webm", both + "-c:v libvpx -threads 1 -deadline realtime -c:a libopus ");
    row("new.webm", both + "-c:v libvpx-vp9 -deadline realtime -cpu-used 8 -c:a libvorbis ");
    row("film.flv", both + kMp4);
    row("old.flv", both + "-c:v flv -q:v 2 -ar 44100 -c:a libmp3lame ");
    row("music.mp3", sound(3) + "-c:a libmp3lame ", false, true);
    row("silent.mp4", pictures(3) + "-c:v libx264 ", true, false);
}

void FilmPlayerTest::playsKindsOfFilms() {
    QFETCH(QString, name);
    QFETCH(QString, arguments);
    QFETCH(bool, isSeen);
    QFETCH(bool, isHeard);
    FilmPlayer player;
    QSignalSpy opened(&player, &FilmPlayer::opened);
    player.open(film(name, arguments));
    QTRY_COMPARE(opened.size(), 1);
    QVERIFY2(std::abs(player.duration() - 3) < 0.1, qPrintable(QString::number(player.duration())));
    player.seek(2);
    player.play();
    const auto plays = [&] {
        if (player.time() > 2.9)
            player.seek(2);
        return player.time() > 2.4 && isInStep(player, isSeen, isHeard);
    };
    QTRY_VERIFY(plays());
    player.seek(2.8);
    QTRY_COMPARE(player.time(), player.duration());
    if (isSeen)
        QTRY_VERIFY(seen(player) > 2.8); // the last picture stays
    QTRY_VERIFY(test::heardLoudness() < 0.01);
}

void FilmPlayerTest::playsNothingElse_data() {
    QTest::addColumn<QByteArray>("content");
    QTest::newRow("nothing") << QByteArray();
    QTest::newRow("a list of other addresses") << QByteArray("#EXTM3U\n#EXTINF:3,\nfilm.mp4\n");
    QTest::newRow("a list of other files") << QByteArray("ffconcat version 1.0\nfile film.mp4\n");
    QTest::newRow("another kind")
        << QByteArray("RIFF\x24\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x22\x56\0\0\x44\xac\0\0\2\0\x10\0data", 40) +
               QByteArray(100000, 1);
    QTest::newRow("a page") << QByteArray("<html><body>404</body></html>");
}

void FilmPlayerTest::playsNothingElse() {
    QFETCH(QByteArray, content);
    QFile file(m_directory.filePath("other"));
    QVERIFY(file.open(QFile::WriteOnly));
    file.write(content);
    file.close();
    FilmPlayer player;
    QSignalSpy failed(&player, &FilmPlayer::failed);
    player.open(file.fileName());
    QTRY_COMPARE(failed.size(), 1);
    QCOMPARE(player.duration(), 0.);
}

// The film says that it has fifty million pictures.
void FilmPlayerTest::aSmallFilmTakesLittleMemory() {
    QFile file(m_directory.filePath("small.mp4"));
    QVERIFY(QFile::copy(longFilm(), file.fileName()) && file.open(QFile::ReadWrite));
    const QByteArray content = file.readAll();
    const auto write = [&](const char *table, int place, quint32 value) {
        file.seek(content.indexOf(table) + place);
        file.write(QByteArray::fromHex(QByteArray::number(value, 16).rightJustified(8, '0')));
    };
    constexpr quint32 many = 50'000'000;
    write("stts", 12, many);
    write("stsc", 16, many);
    write("stsz", 8, 1); // bytes in each picture
    write("stsz", 12, many);
    file.close();
    const std::size_t before = __sanitizer_get_current_allocated_bytes();
    FilmPlayer player;
    QSignalSpy opened(&player, &FilmPlayer::opened);
    player.open(file.fileName());
    QTRY_COMPARE(opened.size(), 1);
    QCOMPARE_LT(__sanitizer_get_current_allocated_bytes(), before + 200'000'000);
}

void FilmPlayerTest::showsThePictureOfEachPlace_data() {
    QTest::addColumn<QString>("name");
    QTest::newRow("with an index") << "long.mp4";
    QTest::newRow("without an index") << "long.flv";
}

void FilmPlayerTest::showsThePictureOfEachPlace() {
    QFETCH(QString, name);
    FilmPlayer player;
    player.open(longFilm(name));
    QTRY_VERIFY(std::abs(seen(player)) < 0.15); // at its start
    QVERIFY(!player.isPlaying());
    for (const double place : {7.3, 2.1, 19.5, 25., 19.6, 0.}) {
        player.seek(place);
        QCOMPARE(player.time(), std::min(place, player.duration()));
        QTRY_VERIFY2(std::abs(seen(player) - player.time()) < 0.2,
                     qPrintable(QString("%1 for %2").arg(seen(player)).arg(place)));
        QCOMPARE(test::heardLoudness(), 0.);
    }
    // The next seek may also come before the picture of the last one is seen.
    for (int i = 0; i < 300; ++i) {
        player.seek(i % 2 ? 19.6 : 12.1);
        QThread::usleep(i * 10);
    }
    player.seek(7.3);
    QTRY_VERIFY2(std::abs(seen(player) - 7.3) < 0.2, qPrintable(QString::number(seen(player))));
    player.seek(5.9);
    player.play();
    QTRY_VERIFY(player.time() > 6.4 && isInStep(player));
    player.pause();
    const double place = player.time();
    QTRY_VERIFY(test::heardLoudness() < 0.01);
    QCOMPARE(player.time(), place);
    QTRY_VERIFY(std::abs(seen(player) - place) < 0.3);
    player.play();
    QTRY_VERIFY(player.time() > place + 0.5 && isInStep(player));
    player.open({});
    QVERIFY(player.frame().isNull());
    QCOMPARE(player.time(), 0.);
}

void FilmPlayerTest::seeksWithoutTheWholeFile_data() {
    QTest::addColumn<bool>("knowsParts");
    QTest::newRow("a server that knows parts") << true;
    QTest::newRow("a server that doesn't") << false;
}

void FilmPlayerTest::seeksWithoutTheWholeFile() {
    QFETCH(bool, knowsParts);
    // Noise can't be compressed, so the file is large.
    QFile file(film("large.mp4", pictures(20) + sound(20) + "-vf noise=alls=30:allf=t " + kMp4 + "-b:v 4M "));
    QVERIFY(file.open(QFile::ReadOnly));
    test::WebFile web(file.readAll());
    web.knowsParts = knowsParts;
    FilmPlayer player;
    player.open(web.address());
    player.play();
    QTRY_VERIFY(seen(player) > 0);
    player.seek(15);
    QTRY_VERIFY(seen(player) > 14.8);
    if (knowsParts)
        QVERIFY2(web.sent < file.size() * 0.8,
                 qPrintable(QString("%1 of %2").arg(web.sent).arg(file.size())));
    // One of several tries has to be quick, since others use the computer, too.
    const auto seeksQuickly = [&] {
        player.seek(3);
        test::waitFor([&] { return seen(player) < 5; });
        QElapsedTimer clock;
        clock.start();
        player.seek(15);
        test::waitFor([&] { return seen(player) > 14.8; });
        return clock.elapsed() <= 500;
    };
    QTRY_VERIFY(seeksQuickly());
    QTRY_VERIFY(isInStep(player));
}

void FilmPlayerTest::keepsToTheClock() {
    QFile file(longFilm());
    QVERIFY(file.open(QFile::ReadOnly));
    test::WebFile web(file.readAll());
    FilmPlayer player;
    player.open(web.address());
    player.seek(2);
    player.play();
    QTRY_VERIFY(seen(player) > 2);
    web.hold(true);
    player.seek(9);
    QTest::qWait(1500);
    web.hold(false);
    QTRY_VERIFY(player.time() > 10.3 && isInStep(player));
}

// The film is paused before the picture of that place has come over a slow line.
void FilmPlayerTest::aPausedFilmShowsItsPlace() {
    QFile file(longFilm());
    QVERIFY(file.open(QFile::ReadOnly));
    test::WebFile web(file.readAll());
    FilmPlayer player;
    player.open(web.address());
    player.play();
    QTRY_VERIFY(seen(player) > 0);
    web.hold(true);
    player.seek(15);
    QTRY_VERIFY(player.time() > 15.5);
    player.pause();
    web.hold(false);
    QTRY_VERIFY(std::abs(seen(player) - player.time()) < 0.2);
}

} // namespace palvant::media

using palvant::media::FilmPlayerTest;
PALVANT_SUITE(FilmPlayerTest)

#include "FilmPlayerTest.moc"
