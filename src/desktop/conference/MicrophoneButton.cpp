#include "desktop/conference/MicrophoneButton.h"

#include "core/translationsettings/TranslationSettingsManager.h"
#include "desktop/conference/ConferenceButtonsView.h"
#include "desktop/controlpanel/BarButton.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "platform/widgets/PressCapture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"
#include "platform/widgets/desktop/ValueSlider.h"

namespace palvant::desktop {

using Manager = TranslationSettingsManager;

static constexpr QSize meterSize{8, 40};
static constexpr int sliderHeight = 240;

// A bar that shows the sound level. It fills from below.
class LevelMeter final : public QWidget {
public:
    LevelMeter() {
        setFixedSize(dp(meterSize.width()), dp(meterSize.height()));
        QSizePolicy policy = sizePolicy();
        policy.setRetainSizeWhenHidden(true); // the buttons beside it stay where they are
        setSizePolicy(policy);
        connect(&m_movement, &QVariantAnimation::valueChanged, this, [this] { update(); });
        m_movement.setDuration(theme::slide);
        setLevel(0);
    }

    void setLevel(int level) {
        m_movement.stop();
        m_movement.setStartValue(m_level);
        m_movement.setEndValue(m_level = level);
        m_movement.start();
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.fillRect(rect(), theme::pressed);
        const int lit = height() * m_movement.currentValue().toInt() / 100;
        painter.fillRect(0, height() - lit, width(), lit, theme::accent);
    }

private:
    int m_level = 0; // 0 to 100
    QVariantAnimation m_movement;
};

MicrophoneButton::MicrophoneButton()
    : m_model(PVAPI::conferenceGetConferenceModel()), talkButton(barButton("mic_off", "btnMicrophone")),
      lockButton(barButton("push_to_talk", "btnPushToTalk")), micEqualizer(new LevelMeter),
      m_press(new PressCapture(this)) {
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    row->addWidget(talkButton);
    row->addWidget(micEqualizer);
    row->addWidget(lockButton);
    row->addWidget(makeVolumeButton());

    connect(&m_model, &Record::fieldChanged, this, &MicrophoneButton::showState);
    connect(talkButton, &QAbstractButton::pressed, this, &MicrophoneButton::talkPressed);
    connect(talkButton, &QAbstractButton::released, this, [this] {
        if (!m_press->isActive()) // otherwise the mouse has only left the button
            talkReleased();
    });
    connect(m_press, &PressCapture::released, this, &MicrophoneButton::talkReleased);
    connect(m_press, &PressCapture::lost, this, &MicrophoneButton::talkReleased);
    // The click has switched the button over, but the model decides.
    connect(talkButton, &QAbstractButton::clicked, this, &MicrophoneButton::showState);
    connect(lockButton, &QAbstractButton::clicked, this, &MicrophoneButton::lockClicked);
    connect(&m_meter, &Timer::ticked, this, &MicrophoneButton::showLevel);
    m_meter.start();
    showState();
    showLevel();
}

void MicrophoneButton::showState() {
    talkButton->setSelected(m_model.askedAudio);
    talkButton->setPicture(m_model.isHeard() ? "mic" : "mic_off");
}

void MicrophoneButton::showLevel() {
    const auto *microphone = Manager::instance().microphone();
    const bool isShown = !micEqualizer->isHidden();
    micEqualizer->setLevel(m_model.translatingAudio && isShown && microphone ? microphone->activityLevel()
                                                                             : 0);
    micEqualizer->setVisible(m_model.translatingAudio);
}

void MicrophoneButton::talkPressed() {
    if (m_press->isActive())
        return; // the mouse has come back to the button
    if (QGuiApplication::mouseButtons())
        m_press->start();
    if (m_model.askedAudio) {
        PVAPI::stopOwnAudioStream();
    } else if (findDevice(true)) {
        m_endsWithPress = lockButton->isSelected();
        PVAPI::startOwnAudioStream();
    }
}

void MicrophoneButton::talkReleased() {
    if (std::exchange(m_endsWithPress, false))
        PVAPI::stopOwnAudioStream();
}

void MicrophoneButton::lockClicked() {
    if (lockButton->isSelected() && !Manager::showAlert(true))
        PVAPI::stopOwnAudioStream();
}

QWidget *MicrophoneButton::makeVolumeButton() {
    auto *button = barButton("mic_gain", "btnMicrophoneVolume");
    auto *volumeSlider = new ValueSlider(Qt::Vertical, dp(sliderHeight));
    auto *menu = new QMenu(button);
    addControl(menu, volumeSlider);
    openByButton(button, menu);

    connect(menu, &QMenu::aboutToShow, volumeSlider, [volumeSlider] {
        volumeSlider->setName(text("controlpanel", "btnMicrophoneVolume"));
        volumeSlider->setValue(Manager::instance().micGain);
    });
    connect(volumeSlider, &ValueSlider::changed, this,
            [](int volume) { Manager::instance().micGain = volume; });
    return button;
}

} // namespace palvant::desktop
