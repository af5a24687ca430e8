#include "desktop/personaldata/PhotoItem.h"

#include "desktop/CameraPreview.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/personaldata/PersonalDataModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ForeignPicture.h"
#include "platform/widgets/ImageEX.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/DeviceLists.h"

#include <QFileDialog>
#include <QRadioButton>
#include <QStackedLayout>

namespace palvant::desktop {

static constexpr QSize largest{160, 120};

static constexpr TextsOf label{"personalData"};

static QString addressOf(const QString &path) {
    return path.isEmpty() ? QString()
                          : personaldata::PersonalDataModule::getInstance().model()->portalAddress + path;
}

static QByteArray pngOf(const QImage &image) {
    QByteArray bytes;
    QBuffer file(&bytes);
    file.open(QBuffer::WriteOnly);
    image.save(&file, "PNG");
    return bytes;
}

// The participant's own file can also be a BMP.
static QPixmap pictureOf(const QByteArray &file) {
    const QPixmap picture = foreignPicture(file);
    return picture.isNull() ? QPixmap::fromImage(QImage::fromData(file, "BMP")) : picture;
}

const QByteArray &PhotoItem::getDefaultAvatarData() {
    static const QByteArray bytes =
        pngOf(picture("default_avatar", theme::textMuted, {largest.height(), largest.height()}, 1).toImage());
    return bytes;
}

PhotoItem::PhotoItem(const personaldata::PhotoProfileField &field,
                     const std::shared_ptr<personaldata::StringProfileFieldValue> &value, bool editable)
    : IFormItemView(field.label, new QWidget, value), m_address(addressOf(value->fieldValue)),
      avatar(new ImageEX), camera_display(new CameraPreview),
      camerasDropDown(new CamerasList(label("labelCameras"))) {
    dataValue->fieldName = value->fieldName();
    auto *place = new QWidget;
    place->setFixedSize(largest);
    auto *pictures = new QStackedLayout(place);
    pictures->addWidget(avatar);
    pictures->addWidget(camera_display);
    avatar->setAccessibleName(field.label);

    auto *uploadRadio = new QRadioButton(label("photoFromFile"));
    auto *cameraRadio = new QRadioButton(label("photoFromCamera"));
    uploadRadio->setChecked(true);
    auto *buttons = new QWidget;
    auto *states = new QStackedLayout(buttons);
    states->addWidget(makeFileButtons());
    states->addWidget(makeCameraButtons());
    auto *choice = new QWidget;
    auto *column = new QVBoxLayout(choice);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    column->addWidget(uploadRadio);
    column->addWidget(cameraRadio);
    column->addWidget(buttons);
    column->addStretch();
    auto *row = new QHBoxLayout(input);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::margin));
    row->addWidget(place, 0, Qt::AlignLeft | Qt::AlignTop);
    row->addWidget(choice, 1);
    choice->setVisible(editable && field.enabled);

    connect(cameraRadio, &QAbstractButton::toggled, this, [this, states](bool isCamera) {
        states->setCurrentIndex(isCamera);
        if (isCamera)
            openCamera();
        else
            camera_display->stop();
    });
    connect(camera_display, &media::VideoDisplay::frameSizeChanged, pictures,
            [pictures](const QSize &size) { pictures->setCurrentIndex(!size.isEmpty()); });
    camera_display->tellFaults();
    showAvatar();
    if (!m_address.isEmpty())
        loadForeignPicture(m_address, this, [this](const QPixmap &picture) {
            if (!picture.isNull() && avatarData().isEmpty())
                avatar->setSource(picture);
        });
}

QWidget *PhotoItem::makeFileButtons() {
    auto *buttons = new QWidget;
    auto *row = new QHBoxLayout(buttons);
    row->setContentsMargins(0, 0, 0, 0);
    row->setAlignment(Qt::AlignTop);
    auto *browse = new Button("greyButton", label("btnChooseFile"));
    auto *cancelFile = new Button("borderlessButton", label("btnNoPicture"));
    row->addWidget(browse);
    row->addWidget(cancelFile);
    row->addStretch();
    connect(browse, &QAbstractButton::clicked, this, &PhotoItem::browse);
    connect(cancelFile, &QAbstractButton::clicked, this, [this] { setAvatarData(getDefaultAvatarData()); });
    return buttons;
}

QWidget *PhotoItem::makeCameraButtons() {
    auto *buttons = new QWidget;
    auto *column = new QVBoxLayout(buttons);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gapSmall));
    auto *row = new QHBoxLayout;
    auto *snapshot = new Button("greyButton", label("btnSnapshot"));
    auto *cancelSnapshot = new Button("borderlessButton", label("btnNewSnapshot"));
    row->addWidget(snapshot);
    row->addWidget(cancelSnapshot);
    row->addStretch();
    column->addWidget(camerasDropDown);
    column->addLayout(row);
    connect(snapshot, &QAbstractButton::clicked, this, &PhotoItem::snapshot);
    connect(cancelSnapshot, &QAbstractButton::clicked, this, [this] {
        openCamera();
        setAvatarData(getDefaultAvatarData());
    });
    connect(camerasDropDown, &QComboBox::activated, this, [this] {
        if (camera_display->isOn())
            openCamera();
    });
    return buttons;
}

// --- The picture

QByteArray PhotoItem::avatarData() const {
    const std::optional<QByteArray> &chosen = dataValue->fieldValue;
    return chosen ? *chosen : m_address.isEmpty() ? getDefaultAvatarData() : QByteArray();
}

void PhotoItem::setAvatarData(const QByteArray &picture) {
    if (picture == avatarData())
        return;
    dataValue->fieldValue = picture;
    showAvatar();
}

void PhotoItem::showAvatar() {
    const QByteArray picture = avatarData();
    avatar->setSource(pictureOf(picture.isEmpty() ? getDefaultAvatarData() : picture));
}

// --- From a file

void PhotoItem::browse() {
    auto *dialog = new QFileDialog(window(), label("btnChooseFile"), {},
                                   label("imagesFilter") + " (*.gif *.jpeg *.jpg *.png *.bmp)");
    dialog->setAttribute(Qt::WA_DeleteOnClose);
    dialog->setFileMode(QFileDialog::ExistingFile);
    connect(dialog, &QFileDialog::fileSelected, this, &PhotoItem::usePicture);
    dialog->open();
}

void PhotoItem::usePicture(const QString &path) {
    const auto refuse = [](const QString &message) {
        AlertEX::show({.message = message, .title = label("labelAlert"), .okLabel = text("alerts", "btnOk")});
    };
    QFile file(path);
    if (!file.open(QFile::ReadOnly))
        return refuse(text("alerts", "fileNotFound"));
    if (file.size() > MAX_SIZE)
        return refuse(label("messBigFileSize") + ' ' + QString::number(MAX_SIZE / 1000) + label("messKb"));
    const QByteArray picture = file.readAll();
    if (pictureOf(picture).isNull())
        return refuse(label("messNoPicture"));
    setAvatarData(picture);
}

// --- From a camera

void PhotoItem::openCamera() {
    if (camerasDropDown->count() > 0)
        camera_display->open(camerasDropDown->currentText());
    else
        AlertEX::show({.message = label("messNoCamera"),
                       .title = label("labelAlert"),
                       .okLabel = text("alerts", "btnOk")});
}

void PhotoItem::snapshot() {
    const media::Frame &frame = camera_display->frame();
    if (frame.isNull())
        return;
    const QImage picture = frame.image(frame.size().scaled(largest, Qt::KeepAspectRatio));
    camera_display->stop();
    setAvatarData(pngOf(picture));
}

} // namespace palvant::desktop
