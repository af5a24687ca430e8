#include "core/connection/NetConnectionManager.h"
#include "mobile/share/VideoSimpleView.h"
#include "modules/Modules.h"
#include "modules/share/views/ShareStreamDesktopView.h"
#include "platform/media/Devices.h"
#include "platform/media/VideoDisplay.h"
#include "platform/rtmp/Connection.h"
#include "support/PublicPrograms.h"
#include "support/Suite.h"
#include "support/Texts.h"

using namespace palvant;
using userslist::UserVO;

// The uploaded video and the shared desktop, as FFmpeg sends them and nginx hands them on.
class PublicStreamsTest final : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() {
        QVERIFY(test::installTexts());
        media::Devices::instance().use(media::Devices::Kind::Test);
    }
    void init() {
        m_connection.open(m_nginx.url());
        QTRY_VERIFY(m_connection.isConnected());
        NetConnectionManager::getInstance().setConnection(&m_connection);
    }
    void cleanup() {
        NetConnectionManager::getInstance().setConnection(nullptr);
        m_connection.close();
    }

    void uploadedVideo() {
        const auto area = std::make_shared<share::VideoShareArea>();
        area->id = "v";
        area->width = 320;
        area->height = 240;
        area->duration = 60;
        area->isPlaying = true;
        area->setOffset(5'000);
        const mobile::VideoSimpleView view(area);
        const QString film = "-f lavfi -i testsrc=size=320x240:rate=25 -f lavfi -i sine -g 25 -c:a aac ";
        {
            const Broadcast first(m_nginx, film, "videov");
            QTRY_COMPARE(sizeSeen(view), QSize(320, 240));
            QTRY_VERIFY(view.player->currentTime() > 7);
        }
        // After a pause or a jump it begins anew.
        area->setOffset(30'000);
        const Broadcast second(m_nginx, film, "videov");
        QTRY_VERIFY(sizeSeen(view).isEmpty());
        QTRY_COMPARE(sizeSeen(view), QSize(320, 240));
        QVERIFY2(std::abs(view.player->currentTime() - 30) < 1.5,
                 qPrintable(QString::number(view.player->currentTime())));
    }

    void sharedDesktop() {
        const auto anna = std::make_shared<UserVO>();
        anna->id = "anna";
        anna->desktopStatus = UserVO::ON;
        m_modules.usersList.model()->updateUsers({anna});
        const auto area = std::make_shared<share::StreamDesktopShareArea>();
        area->userId = "anna";
        share::ShareStreamDesktopView view(area);
        view.show(); // a stream that nobody can see isn't fetched
        const Broadcast desktop(m_nginx, "-f lavfi -i testsrc=size=1280x800:rate=5 -g 5 -c:v flashsv ",
                                "dsk_anna");
        QTRY_COMPARE(sizeSeen(view), QSize(1280, 800));
        QCOMPARE(area->imgWidth(), 1280);
    }

private:
    // FFmpeg publishes it for as long as this exists.
    class Broadcast {
    public:
        Broadcast(const test::Nginx &nginx, const QString &film, const QString &name) {
            m_ffmpeg.start("ffmpeg",
                           ("-v error -re " + film + "-f flv " + nginx.url() + '/' + name).split(' '));
        }
        ~Broadcast() {
            m_ffmpeg.kill();
            m_ffmpeg.waitForFinished();
        }

    private:
        QProcess m_ffmpeg;
    };

    static QSize sizeSeen(const QWidget &view) {
        return view.findChild<media::VideoDisplay *>()->frame().size();
    }

    const test::Nginx m_nginx;
    rtmp::Connection m_connection;
    Modules m_modules;
};

PALVANT_SUITE(PublicStreamsTest)
#include "PublicStreamsTest.moc"
