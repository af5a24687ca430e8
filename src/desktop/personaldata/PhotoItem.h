#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/fields/ProfileFieldValue.h"

#include <QWidget>

namespace palvant {
class CamerasList;
class ImageEX;
} // namespace palvant

namespace palvant::desktop {

class CameraPreview;

// The participant's picture in a profile's form, with another one from a file or from a camera in its place.
class PhotoItem final : public QWidget {
    Q_OBJECT

public:
    static constexpr int MAX_SIZE = 200'000; // of a file

    // The picture that is there stands at an address of the portal.
    PhotoItem(const personaldata::PhotoProfileField &field,
              const personaldata::StringProfileFieldValue &value, bool editable);

    // The new picture, for the profile to send.
    const std::shared_ptr<personaldata::DataProfileFieldValue> dataValue =
        std::make_shared<personaldata::DataProfileFieldValue>();

    // A file that the participant has chosen.
    void usePicture(const QString &path);

    // Shown while the participant has no picture.
    static const QByteArray &getDefaultAvatarData();

private:
    QWidget *makeFileButtons();
    QWidget *makeCameraButtons();

    QByteArray avatarData() const; // empty while it is the one at the address
    void setAvatarData(const QByteArray &picture);
    void showAvatar();
    void browse();
    void openCamera();
    void snapshot();

    const QString m_address;
    ImageEX *const avatar;
    CameraPreview *const camera_display;
    CamerasList *const camerasDropDown;
};

} // namespace palvant::desktop
