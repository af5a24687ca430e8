#pragma once

#include "modules/personaldata/fields/ProfileField.h"
#include "modules/personaldata/views/IFormItemView.h"

namespace palvant {
class CamerasList;
class ImageEX;
} // namespace palvant

namespace palvant::desktop {

class CameraPreview;

// The participant's picture in the form of a profile. The participant can replace it by a file or by a
// snapshot from a camera.
class PhotoItem final : public personaldata::IFormItemView {
    Q_OBJECT

public:
    static constexpr int MAX_SIZE = 200'000; // the size of a file, in bytes

    // The value is the path of the present picture on the portal.
    PhotoItem(const personaldata::PhotoProfileField &field,
              const std::shared_ptr<personaldata::StringProfileFieldValue> &value, bool editable);

    // The new picture. The profile sends it.
    const std::shared_ptr<personaldata::DataProfileFieldValue> dataValue =
        std::make_shared<personaldata::DataProfileFieldValue>();

    // Takes the picture from a file that the participant has chosen.
    void usePicture(const QString &path);

    // Shown while the participant has no picture.
    static const QByteArray &getDefaultAvatarData();

private:
    QWidget *makeFileButtons();
    QWidget *makeCameraButtons();

    QByteArray avatarData() const; // empty as long as the picture is the one at m_address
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
