#include "desktop/controlpanel/VideoSettingsView.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/CameraPreview.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/RoundedTextInput.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/DeviceLists.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QIntValidator>

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

static constexpr QSize previewSize{220, 165};
static constexpr int greatestSide = 9999;

static const QVariantList BITRATE{0, 50, 100, 150, 200, 300, 400, 500, 750, 1000, 1500, 2000, 2500};
static const QVariantList FRAME_RATE{1, 4, 5, 6, 8, 10, 12, 14, 15, 20, 24, 25, 30};
static const QVariantList RATIO{"3:2", "4:3", "5:4", "16:9"};

static QVariantList stepsOf(int step, int from, int to) {
    QVariantList values;
    for (int value = from; value <= to; value += step)
        values.append(value);
    return values;
}

static constexpr TextsOf label{"controlpanel"};

static bool isOffered(int preset) {
    return Manager::instance().videoPreset.at(preset)->isEnabled;
}

static std::shared_ptr<VideoPreset> ownValues(const UserBroadcastingSettings &settings, bool isOwn) {
    const auto own = Manager::instance().manualVideoPreset();
    return isOwn && own ? own->clone() : settings.videoSettings->clone();
}

VideoSettingsView::VideoSettingsView(const Settings &settings, bool isOwn)
    : DeviceSettingsView(settings), m_manual(ownValues(*settings, isOwn)),
      camerasList(new CamerasList(label("labelCamera"))), camera_display(new CameraPreview(this)),
      presetsList(makePresets(Manager::instance().videoPreset, *settings->videoSettings)),
      m_preset(presetsList->currentIndex()), bitRateList(makeList(BITRATE)),
      frameRateList(makeList(FRAME_RATE)), ratioList(makeList(RATIO)),
      keyframeList(makeList(stepsOf(2, 2, 50))), minQualityList(makeList(stepsOf(10, 10, 100))),
      widthValue(new RoundedTextInput), heightValue(new RoundedTextInput),
      useH264(new QCheckBox(label("labelH264"))) {
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::margin));
    row->addWidget(makeCamera(isOwn));
    const auto usual = Manager::instance().defaultActiveVideoPreset();
    row->addWidget(makeModes(label("labelVideoPreset"), presetsList, usual.get(), makeValues(),
                             settings->manualVideoSettings),
                   1);
    showValues();
    connect(presetsList, &QComboBox::currentIndexChanged, this, [this](int place) {
        if (place >= 0 && isOffered(place))
            m_preset = place;
    });
    for (int i = 0; i < presetsList->count(); ++i) {
        if (!isOffered(i))
            presetsList->setItemData(i, theme::textMuted, Qt::ForegroundRole);
    }
}

// --- The camera

QWidget *VideoSettingsView::makeCamera(bool isOwn) {
    if (!isOwn)
        camerasList->setNames(QVariant(userSettings->camList()).toStringList());
    camerasList->setCurrentIndex(userSettings->selectedCameraIndex);
    connect(camerasList, &QComboBox::activated, this, [this] {
        removeCamera();
        emit changed();
    });

    auto *camera = new QWidget;
    camera->setFixedWidth(previewSize.width());
    auto *column = new QVBoxLayout(camera);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    column->addWidget(new FormItem(label("labelCamera"), camerasList));
    camera_display->setVisible(isOwn);
    if (isOwn) {
        auto *preview = new Button("greyButton", label("btnPreview"));
        const auto enable = [this, preview] { preview->setEnabled(camerasList->count() > 0); };
        connect(camerasList, &QComboBox::currentIndexChanged, this, enable);
        enable();
        camera_display->setFixedSize(previewSize);
        camera_display->tellFaults();
        column->addWidget(camera_display);
        column->addWidget(preview);
        connect(preview, &QAbstractButton::clicked, this,
                [this] { camera_display->open(camerasList->currentText()); });
    }
    column->addStretch();
    return camera;
}

void VideoSettingsView::removeCamera() {
    camera_display->stop();
}

bool VideoSettingsView::accepts(QComboBox *list) {
    if (list == ratioList)
        fitHeight();
    if (list != presetsList || isOffered(list->currentIndex()))
        return true;
    list->setCurrentIndex(m_preset);
    AlertEX::show(
        {.message = text("conference", "messDisabledPreset"), .title = text("conference", "alertAttention")});
    return false;
}

// --- Manual values

QWidget *VideoSettingsView::makeValues() {
    auto *values = new QWidget;
    auto *grid = new QGridLayout(values);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(dp(theme::gap));
    const auto add = [grid](const QString &key, QWidget *input) {
        const int place = grid->count();
        grid->addWidget(new FormItem(label(key), input), place / 2, place % 2);
    };
    add("labelBitRate", bitRateList);
    add("labelFrameRate", frameRateList);
    add("labelRatio", ratioList);
    add("labelKeyFrame", keyframeList);
    add("labelWidth", widthValue);
    add("labelHeight", heightValue);
    add("labelMinQuality", minQualityList);
    grid->addWidget(useH264, 3, 1, Qt::AlignBottom);
    if (const auto usual = Manager::instance().manualDefaultVideoPreset())
        grid->addWidget(makeDefaultButton([this, usual] { m_manual = usual->clone(); }), 4, 0, 1, 2,
                        Qt::AlignLeft);

    for (RoundedTextInput *side : {widthValue, heightValue})
        side->setValidator(new QIntValidator(0, greatestSide, side));
    connect(widthValue, &QLineEdit::textEdited, this, [this] {
        fitHeight();
        emit changed();
    });
    connect(heightValue, &QLineEdit::textEdited, this, [this] {
        fitWidth();
        emit changed();
    });
    connect(useH264, &QAbstractButton::clicked, this, &VideoSettingsView::changed);
    return values;
}

void VideoSettingsView::showValues() {
    const VideoPreset &preset = *m_manual;
    choose(bitRateList, preset.bitRate());
    choose(frameRateList, preset.frameRate());
    choose(ratioList, preset.ratio());
    choose(keyframeList, preset.keyFrame());
    choose(minQualityList, preset.minQuality());
    widthValue->setText(QString::number(preset.width));
    heightValue->setText(QString::number(preset.height));
    useH264->setChecked(preset.useH264);
}

double VideoSettingsView::ratio() const {
    const QString chosen = ratioList->currentIndex() < 0 ? m_manual->ratio : ratioList->currentText();
    const int width = chosen.section(':', 0, 0).toInt(), height = chosen.section(':', 1).toInt();
    return height > 0 ? double(width) / height : 0;
}

void VideoSettingsView::fitHeight() {
    heightValue->setText(QString::number(ratio() > 0 ? int(widthValue->text().toInt() / ratio()) : 0));
}

void VideoSettingsView::fitWidth() {
    widthValue->setText(QString::number(int(heightValue->text().toInt() * ratio())));
}

void VideoSettingsView::saveSettings() {
    userSettings->camList = QVariant(camerasList->names()).toList();
    userSettings->selectedCameraIndex = camerasList->currentIndex();
    userSettings->manualVideoSettings = isManual();
    if (!isManual()) {
        if (presetsList->currentIndex() >= 0)
            userSettings->videoSettings =
                Manager::instance().videoPreset.at(presetsList->currentIndex())->clone();
        return;
    }
    const auto preset = m_manual->clone();
    store(bitRateList, preset->bitRate);
    store(frameRateList, preset->frameRate);
    store(ratioList, preset->ratio);
    store(keyframeList, preset->keyFrame);
    store(minQualityList, preset->minQuality);
    const int width = widthValue->text().toInt(), height = heightValue->text().toInt();
    if (width > 0 && height > 0) {
        preset->width = width;
        preset->height = height;
    }
    preset->useH264 = useH264->isChecked();
    userSettings->videoSettings = m_manual = preset;
}

} // namespace palvant::desktop
