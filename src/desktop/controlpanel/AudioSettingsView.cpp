#include "desktop/controlpanel/AudioSettingsView.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/DeviceLists.h"

#include <QCheckBox>
#include <QSlider>

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

static const QVariantList ECHO_PATH{"128", "256"};

static constexpr TextsOf label{"controlpanel"};

static std::shared_ptr<EchoPreset> ownValues(const UserBroadcastingSettings &settings, bool isOwn) {
    const auto own = Manager::instance().manualEchoPreset();
    return isOwn && own ? own->clone() : settings.echoSettings->clone();
}

static QVBoxLayout *columnOf(QWidget *box) {
    auto *column = new QVBoxLayout(box);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(dp(theme::gap));
    return column;
}

AudioSettingsView::AudioSettingsView(const Settings &settings, bool isOwn)
    : DeviceSettingsView(settings), m_manual(ownValues(*settings, isOwn)),
      microphonesList(new MicrophonesList(label("labelMicrophone"))), volume(new QSlider(Qt::Horizontal)),
      audioPresetsList(makePresets(Manager::instance().audioPreset, *settings->audioSettings)),
      useEchoCancellationCheckbox(new QCheckBox(label("labelUseEcho"))),
      echoPresetsList(makePresets(Manager::instance().echoPreset, *settings->echoSettings)),
      modesList(makeList()), echoPath(makeList(ECHO_PATH)),
      nonLinearProcessing(new QCheckBox(label("labelNonLinear"))),
      autoGainCheckbox(new QCheckBox(label("labelAutoGain"))) {
    for (const QString mode : {"fullDuplex", "halfDuplex", "headset", "speakerMute"})
        modesList->addItem(label("mode_" + mode), mode);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(dp(theme::margin));
    row->addWidget(makeMicrophone(isOwn), 1);
    const auto usual = Manager::instance().defaultActiveEchoPreset();
    row->addWidget(makeModes(label("labelEchoPreset"), echoPresetsList, usual.get(), makeValues(),
                             settings->manualAudioSettings),
                   1);
    showValues();
    for (QCheckBox *box : {useEchoCancellationCheckbox, nonLinearProcessing, autoGainCheckbox})
        connect(box, &QAbstractButton::clicked, this, &AudioSettingsView::changed);
}

QWidget *AudioSettingsView::makeMicrophone(bool isOwn) {
    if (!isOwn)
        microphonesList->setNames(QVariant(userSettings->micList()).toStringList());
    microphonesList->setCurrentIndex(userSettings->selectedMicrophoneIndex);
    volume->setRange(0, 100);
    volume->setTracking(false); // valueChanged comes only when the slider is let go
    volume->setValue(userSettings->micGain);
    useEchoCancellationCheckbox->setChecked(userSettings->useEcho);

    auto *microphone = new QWidget;
    auto *column = columnOf(microphone);
    column->addWidget(new FormItem(label("labelMicrophone"), microphonesList));
    column->addWidget(new FormItem(label("btnMicrophoneVolume"), volume));
    column->addWidget(new FormItem(label("labelAudioPreset"), audioPresetsList));
    column->addWidget(useEchoCancellationCheckbox);
    column->addStretch();
    connect(microphonesList, &QComboBox::activated, this, &AudioSettingsView::changed);
    connect(volume, &QSlider::valueChanged, this, &AudioSettingsView::changed);
    return microphone;
}

QWidget *AudioSettingsView::makeValues() {
    auto *values = new QWidget;
    auto *column = columnOf(values);
    column->addWidget(new FormItem(label("labelEchoMode"), modesList));
    column->addWidget(new FormItem(label("labelEchoPath"), echoPath));
    column->addWidget(nonLinearProcessing);
    column->addWidget(autoGainCheckbox);
    if (const auto usual = Manager::instance().manualDefaultEchoPreset())
        column->addWidget(makeDefaultButton([this, usual] { m_manual = usual->clone(); }), 0, Qt::AlignLeft);
    return values;
}

void AudioSettingsView::showValues() {
    const EchoPreset &preset = *m_manual;
    choose(modesList, preset.mode());
    choose(echoPath, preset.echoPath());
    nonLinearProcessing->setChecked(preset.nonLinearProcessing);
    autoGainCheckbox->setChecked(preset.autoGain);
}

void AudioSettingsView::saveSettings() {
    userSettings->micList = QVariant(microphonesList->names()).toList();
    userSettings->selectedMicrophoneIndex = microphonesList->currentIndex();
    userSettings->micGain = volume->value();
    userSettings->useEcho = useEchoCancellationCheckbox->isChecked();
    if (const int place = audioPresetsList->currentIndex(); place >= 0) {
        userSettings->audioSettings = Manager::instance().audioPreset.at(place);
        userSettings->encodeQuality = Manager::encodeQualityAt(place);
    }
    userSettings->manualAudioSettings = isManual();
    if (isManual()) {
        const auto preset = m_manual->clone();
        store(modesList, preset->mode);
        store(echoPath, preset->echoPath);
        preset->nonLinearProcessing = nonLinearProcessing->isChecked();
        preset->autoGain = autoGainCheckbox->isChecked();
        userSettings->echoSettings = m_manual = preset;
    } else if (const int place = echoPresetsList->currentIndex(); place >= 0) {
        userSettings->echoSettings = Manager::instance().echoPreset.at(place)->clone();
    }
}

} // namespace palvant::desktop
