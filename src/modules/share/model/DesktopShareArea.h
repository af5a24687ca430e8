#pragma once

#include "modules/share/model/AbstractShareArea.h"
#include "platform/media/TiledPicture.h"

namespace palvant::userslist {
class UserVO;
}

namespace palvant::share {

// The desktop of a participant, as pictures that the server sends.
class DesktopShareArea : public AbstractShareArea {
public:
    explicit DesktopShareArea(const QString &type = ShareAreaTypes::DESKTOP);

    Field<QString> userId{this, "userId"}; // empty while nobody is chosen
    Field<bool> isSuspend{this, "isSuspend"};

    // None of these travels. The participant is sharing now.
    Field<bool> translating{this, "translating"};
    // The viewer is that participant, and wants to see the own desktop.
    Field<bool> isBackTranslation{this, "isBackTranslation"};
    Field<QString> userName{this, "userName"};
    Field<bool> fit{this, "fit", true}; // into the view
    Field<int> imgWidth{this, "imgWidth"};
    Field<int> imgHeight{this, "imgHeight"};
    Field<QPoint> mouseCoords{this, "mouseCoords"}; // of the other's pointer, on the picture

    media::TiledPicture picture;
    // A whole picture has come, or is on its way. Without one, parts are of no use.
    Field<bool> imageLoaded{this, "imageLoaded"};
    Field<bool> imageRequested{this, "imageRequested"};

    // What the server sends. False when it can't be used before a whole picture has come.
    bool showFrame(const QByteArray &frame);
    void setMouse(const QPoint &place);

    // Nothing is known of the desktop any more, nor whose it is.
    void clean();

    void update(const AbstractShareArea &other) override;
    void clear() override { clean(); }
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void copyParameters(AbstractShareArea &copy) const override;
    void changed(const QString &field) override;
    QString ownLabel() const override;

private:
    void followUser();
    void userLeft();

    std::shared_ptr<userslist::UserVO> m_user;
};

} // namespace palvant::share
