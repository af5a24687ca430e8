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

    // These fields aren't sent.
    Field<bool> translating{this, "translating"};             // whether the desktop is being shared now
    Field<bool> isBackTranslation{this, "isBackTranslation"}; // whether the sharer wants to see it, too
    Field<QString> userName{this, "userName"};
    Field<bool> fit{this, "fit", true}; // whether the whole picture is fitted into the view
    Field<int> imgWidth{this, "imgWidth"};
    Field<int> imgHeight{this, "imgHeight"};
    Field<QPoint> mouseCoords{this, "mouseCoords"}; // where the sharer's mouse is on the picture

    media::TiledPicture picture;
    // Whether a whole picture has come, or was asked for. Without one, parts can't be used.
    Field<bool> imageLoaded{this, "imageLoaded"};
    Field<bool> imageRequested{this, "imageRequested"};

    // Shows a frame that the server has sent. Returns false if it has only parts, but a whole one is needed.
    bool showFrame(const QByteArray &frame);
    void setMouse(const QPoint &place);

    // Forgets the picture, and also whose desktop it is.
    void clean();

    void update(const AbstractShareArea &other) override;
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
