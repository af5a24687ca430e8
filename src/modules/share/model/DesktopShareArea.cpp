#include "modules/share/model/DesktopShareArea.h"

#include "core/PlayerType.h"
#include "lib/log/LogUtil.h"
#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"

#include <QDataStream>

namespace palvant::share {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.share.model.area.DesktopShareArea");

constexpr qint32 WHOLE = -1; // a frame that begins with this number is a whole picture; others have parts

// Allows places outside the picture, too, but none that are farther off than any picture reaches.
bool isOnScreen(const QPoint &point) {
    constexpr int most = media::TiledPicture::LONGEST_SIDE;
    return QRect({-most, -most}, QPoint(most, most)).contains(point);
}

// Reads a frame, which has 32-bit numbers and files between them.
class FrameReader {
public:
    explicit FrameReader(const QByteArray &frame) : m_frame(frame), m_in(frame) {}

    qint32 number() {
        qint32 value = 0;
        m_in >> value;
        if (m_in.status() != QDataStream::Ok)
            throwEnd();
        return value;
    }
    QByteArray file(qint64 length) {
        const qint64 from = m_in.device()->pos();
        if (length < 0 || length > m_frame.size() - from)
            throwEnd();
        m_in.skipRawData(int(length));
        return m_frame.mid(from, length);
    }
    QByteArray rest() { return file(m_frame.size() - m_in.device()->pos()); }
    bool atEnd() const { return m_in.atEnd(); }

private:
    [[noreturn]] static void throwEnd() { throw ArgumentError("A frame of a desktop ends too early"); }

    const QByteArray m_frame;
    QDataStream m_in;
};

} // namespace

DesktopShareArea::DesktopShareArea(const QString &type) : AbstractShareArea(type) {
    relabel();
    connect(&picture, &media::TiledPicture::wholeFailed, this, [this] { imageLoaded = false; });
}

void DesktopShareArea::changed(const QString &field) {
    AbstractShareArea::changed(field);
    if (field == userId.name()) {
        // A participant who comes back has a new record.
        const auto &users = ModelsFacade::getUsersList();
        users.disconnect(this);
        if (!userId->isEmpty())
            connect(&users, &ObservableListBase::listChanged, this, [this] {
                const auto user = ModelsFacade::getUserById(userId);
                if (user && user != m_user)
                    followUser();
                else if (!user && m_user)
                    userLeft();
            });
        followUser();
    } else if (field == userName.name()) {
        relabel();
    }
}

void DesktopShareArea::followUser() {
    if (m_user)
        m_user->disconnect(this);
    m_user = ModelsFacade::getUserById(userId);
    userName = m_user ? m_user->name() : QString();
    if (!m_user)
        return;
    const auto follow = [this] { translating = m_user->desktopStatus == userslist::UserVO::ON; };
    connect(m_user.get(), &Record::fieldChanged, this, follow);
    follow();
}

// The tab keeps the name of the participant.
void DesktopShareArea::userLeft() {
    m_user->disconnect(this);
    m_user = nullptr;
    translating = false;
}

QString DesktopShareArea::ownLabel() const {
    return (userName->isEmpty() ? text("share", "labelNotSelectedUser") : userName()) + " - " +
           text("share", "btnDesktop");
}

bool DesktopShareArea::showFrame(const QByteArray &frame) {
    FrameReader in(frame);
    if (in.number() == WHOLE) {
        const QSize size{in.number(), in.number()};
        const auto isSide = [](int side) { return side >= 1 && side <= media::TiledPicture::LONGEST_SIDE; };
        if (!isSide(size.width()) || !isSide(size.height()))
            throw ArgumentError("A desktop can't be that large");
        imageLoaded = true;
        imageRequested = false;
        imgWidth = size.width();
        imgHeight = size.height();
        const QByteArray file = in.rest();
        log.debug("Set full desktop image in area {0}. Width: {1}, height: {2}, image length: {3}", userId(),
                  size.width(), size.height(), file.size());
        picture.setWhole(file);
        return true;
    }
    if (!imageLoaded && !PlayerType::isDesktopReplay())
        return false;
    while (!in.atEnd()) {
        const QPoint at{in.number(), in.number()};
        const QByteArray file = in.file(in.number());
        if (at.x() == -1 || at.y() == -1)
            picture.setWhole(file);
        else if (!isOnScreen(at))
            throw ArgumentError("No part of a desktop can be that far off");
        else
            picture.setPart(file, at);
    }
    return true;
}

void DesktopShareArea::setMouse(const QPoint &place) {
    if (isOnScreen(place))
        mouseCoords = place;
}

void DesktopShareArea::clean() {
    isBackTranslation = false;
    isSuspend = false;
    translating = false;
    imageLoaded = false;
    imageRequested = false;
    imgWidth = 0;
    imgHeight = 0;
    picture.clear();
    userId = QString();
    mouseCoords = QPoint();
}

void DesktopShareArea::copyParameters(AbstractShareArea &copy) const {
    AbstractShareArea::copyParameters(copy);
    auto &desktop = static_cast<DesktopShareArea &>(copy);
    desktop.userId = userId;
    desktop.isSuspend = isSuspend;
    desktop.relabel();
}

void DesktopShareArea::update(const AbstractShareArea &other) {
    AbstractShareArea::update(other);
    clean();
    const auto &desktop = static_cast<const DesktopShareArea &>(other);
    userId = desktop.userId;
    isSuspend = desktop.isSuspend;
    relabel();
}

void DesktopShareArea::write(ParamsReader &out) const {
    AbstractShareArea::write(out);
    out.write(userId);
    out.write(isSuspend);
}

void DesktopShareArea::read(ParamsReader &in) {
    AbstractShareArea::read(in);
    in.read(userId);
    in.read(isSuspend);
    relabel();
}

} // namespace palvant::share
