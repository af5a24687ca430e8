#include "core/translationsettings/TranslationSettingsManager.h"

#include "core/PlayerType.h"
#include "core/translationsettings/StoredSettings.h"
#include "lib/log/Guard.h"
#include "platform/media/Devices.h"

namespace palvant {

namespace {

// The quality for the first preset in the room's list, the second one and so on.
constexpr int encodeQualities[] = {0, 3, 6, 10};

int storedGain() {
    const QVariant gain = StoredSettings::read("settings_gain");
    return gain.isValid() ? gain.toInt() : PlayerType::isMobile() ? 65 : 85;
}

bool isGranted(Device::Access access) {
    return Device::instance().permission(access) == Permission::Granted;
}

// Calls init() before it passes on the answer, so that the device is ready by then.
void request(Device::Access access, const TranslationSettingsManager::Answered &answered,
             const std::function<void()> &init) {
    if (isGranted(access))
        return answered(TranslationSettingsManager::GRANTED);
    Device::instance().requestPermission(access, [answered, init](Permission permission) {
        const QString &answer = permission == Permission::Granted  ? TranslationSettingsManager::GRANTED
                                : permission == Permission::Denied ? TranslationSettingsManager::DENIED
                                                                   : TranslationSettingsManager::UNKNOWN;
        guarded(u"requestPermission", [&] {
            init();
            answered(answer);
        });
    });
}

template<class Test>
std::optional<DeviceCamera> findCamera(const QList<DeviceCamera> &cameras, Test test) {
    const auto found = std::ranges::find_if(cameras, test);
    return found == cameras.end() ? std::nullopt : std::optional(*found);
}

} // namespace

TranslationSettingsManager &TranslationSettingsManager::instance() {
    static TranslationSettingsManager manager;
    manager.findDevices();
    return manager;
}

TranslationSettingsManager::TranslationSettingsManager()
    : micGain(this, "micGain", storedGain(), Announce::EveryWrite) {
    connect(this, &Record::fieldChanged, this, &TranslationSettingsManager::apply);
    connect(&media::Devices::instance(), &media::Devices::changed, this,
            &TranslationSettingsManager::followDevices);
    findDevices();
}

// A replay needs no devices. But a live room can follow it, so instance() calls this again each time.
void TranslationSettingsManager::findDevices() {
    if (m_hasFoundDevices || !PlayerType::isOnline())
        return;
    m_hasFoundDevices = true;
    initCamera();
    initMicrophone();
}

// The sound server tells its microphones a moment after the program's start. Later, devices can be plugged in
// that come before the one in use.
void TranslationSettingsManager::followDevices() {
    if (!m_hasFoundDevices)
        return;
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    const auto find = [&](const QString &name) {
        return std::ranges::find(cameras, name, &DeviceCamera::name);
    };
    // The camera that was chosen the last time may come after others. On air, it doesn't take their place.
    const QString chosen = StoredSettings::read("settings_cameraName").toString();
    const bool hasCome = chosen != m_camera.settings().device && find(chosen) != cameras.end();
    if (currentCameraIndex < 0 || (hasCome && !m_camera.isInUse()))
        initCamera();
    const auto camera = find(m_camera.settings().device);
    if (camera != cameras.end()) {
        if (camera - cameras.begin() != currentCameraIndex)
            currentCameraIndex = int(camera - cameras.begin());
    } else if (currentCameraIndex > 0) {
        // The first camera stands in. m_camera isn't told, so it returns to the chosen one once that is back.
        const QSignalBlocker untold(this);
        currentCameraIndex = 0;
    }
    if (currentMicrophoneIndex < 0)
        return initMicrophone();
    const qsizetype place = media::Devices::instance().microphones().indexOf(m_microphone.settings().device);
    if (place >= 0 && place != currentMicrophoneIndex)
        currentMicrophoneIndex = int(place);
}

void TranslationSettingsManager::apply(const QString &field) {
    if (field == mobileCamera.name() || field == currentCameraIndex.name()) {
        setCameraOptions();
        emit cameraChanged();
    } else if (field == micGain.name()) {
        StoredSettings::write("settings_gain", micGain());
        setMicrophoneOptions();
    } else if (field == useEcho.name()) {
        setMicrophoneOptions();
    } else if (field == currentMicrophoneIndex.name()) {
        setMicrophoneOptions();
    } else if (field == activeVideoPreset.name()) {
        disconnect(m_activeVideoPreset);
        if (const VideoPointer preset = activeVideoPreset)
            m_activeVideoPreset =
                connect(preset.get(), &Record::fieldChanged, this, [this](const QString &changed) {
                    if (changed == "useH264")
                        changeH264();
                });
        else
            changeH264();
    }
}

bool TranslationSettingsManager::isCameraPermissionGranted() {
    return isGranted(Device::Access::Camera);
}

bool TranslationSettingsManager::isMicrophonePermissionGranted() {
    return isGranted(Device::Access::Microphone);
}

void TranslationSettingsManager::requestCamera(Answered answered) {
    request(Device::Access::Camera, answered, [] { instance().initCamera(); });
}

void TranslationSettingsManager::requestMicrophone(Answered answered) {
    request(Device::Access::Microphone, answered, [] { instance().initMicrophone(); });
}

std::optional<DeviceCamera> TranslationSettingsManager::getCameraByLocation(const QString &position) {
    return findCamera(Device::instance().cameras(), [&](const DeviceCamera &camera) {
        return camera.position != DeviceCamera::Position::None && getCameraPosition(camera) == position;
    });
}

std::optional<DeviceCamera> TranslationSettingsManager::getCameraByName(const QString &name) {
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    const auto found = findCamera(cameras, [&](const DeviceCamera &camera) { return camera.name == name; });
    return found || cameras.isEmpty() ? found : cameras.last();
}

QString TranslationSettingsManager::getCameraPosition(const DeviceCamera &camera) {
    switch (camera.position) {
    case DeviceCamera::Position::Front:
        return FRONT;
    case DeviceCamera::Position::Back:
        return BACK;
    case DeviceCamera::Position::None:
        break;
    }
    return camera.name;
}

bool TranslationSettingsManager::showAlert(bool isMicrophone) {
    return isMicrophone ? media::Devices::instance().microphones().isEmpty()
                        : Device::instance().cameras().isEmpty();
}

// --- The devices

// Selects the camera that was chosen the last time, if it is still there.
void TranslationSettingsManager::initCamera() {
    if (!isCameraPermissionGranted())
        return;
    isH264 = isH264 || PlayerType::version() >= 11;
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    const auto known = std::ranges::find(cameras, StoredSettings::read("settings_cameraName").toString(),
                                         &DeviceCamera::name);
    if (!cameras.isEmpty())
        currentCameraIndex = known == cameras.end() ? 0 : int(known - cameras.begin());
}

void TranslationSettingsManager::initMicrophone() {
    if (!isMicrophonePermissionGranted())
        return;
    isEcho = isEcho || PlayerType::version() >= 10.3;
    const QStringList microphones = media::Devices::instance().microphones();
    if (!microphones.isEmpty())
        currentMicrophoneIndex =
            std::max(0, int(microphones.indexOf(StoredSettings::read("settings_microphoneName").toString())));
}

std::optional<DeviceCamera> TranslationSettingsManager::chosenCamera() const {
    if (mobileCamera() == FRONT || mobileCamera() == BACK)
        return getCameraByLocation(mobileCamera);
    if (!mobileCamera->isEmpty())
        return getCameraByName(mobileCamera);
    const QList<DeviceCamera> cameras = Device::instance().cameras();
    return cameras.isEmpty() ? std::nullopt
                             : std::optional(cameras.value(currentCameraIndex, cameras.first()));
}

media::Camera *TranslationSettingsManager::camera() {
    return chosenCamera() ? &m_camera : nullptr;
}

media::Microphone *TranslationSettingsManager::microphone() {
    return showAlert(true) ? nullptr : &m_microphone;
}

void TranslationSettingsManager::setCameraOptions() {
    const std::optional<DeviceCamera> chosen = chosenCamera();
    if (!chosen || !isCameraPermissionGranted())
        return;
    media::Camera::Settings settings = m_camera.settings();
    settings.device = chosen->name;
    if (const VideoPointer preset = activeVideoPreset) {
        const QSize size(preset->width, preset->height);
        settings.size = size.isEmpty() ? media::Camera::Settings().size : size;
        settings.frameRate = preset->frameRate;
        settings.keyFrame = preset->keyFrame;
        settings.bitRate = preset->bitRate;
        settings.quality = preset->minQuality;
    }
    settings.useH264 = activeVideoPreset() && activeVideoPreset()->useH264;
    m_camera.setSettings(settings);
}

void TranslationSettingsManager::changeH264() {
    media::Camera::Settings settings = m_camera.settings();
    settings.useH264 = activeVideoPreset() && activeVideoPreset()->useH264;
    m_camera.setSettings(settings);
}

void TranslationSettingsManager::setMicrophoneOptions() {
    if (!isMicrophonePermissionGranted())
        return;
    media::Microphone::Settings settings;
    settings.device = media::Devices::instance().microphones().value(currentMicrophoneIndex);
    settings.gain = micGain;
    settings.quality = encodeQuality;
    // On a phone the participant can't switch echo cancellation off: with the loudspeaker, everybody would
    // hear an echo.
    if (!PlayerType::isMobile()) {
        settings.echo.isCancelled = isEcho && useEcho;
        if (const EchoPointer preset = activeEchoPreset) {
            settings.echo.nonLinear = preset->nonLinearProcessing;
            settings.echo.autoGain = preset->autoGain;
        }
    }
    m_microphone.setSettings(settings);
}

bool TranslationSettingsManager::manualVideoSettings() const {
    return StoredSettings::read("manualVideoSettings").toBool();
}

void TranslationSettingsManager::setManualVideoSettings(bool manual) {
    StoredSettings::write("manualVideoSettings", manual);
}

bool TranslationSettingsManager::manualAudioSettings() const {
    return StoredSettings::read("manualAudioSettings").toBool();
}

void TranslationSettingsManager::setManualAudioSettings(bool manual) {
    StoredSettings::write("manualAudioSettings", manual);
}

// --- Presets

void TranslationSettingsManager::setPresets(const TranslationSettings &settings) {
    videoPreset.clear();
    audioPreset.clear();
    echoPreset.clear();
    manualVideoPreset = manualDefaultVideoPreset = activeVideoPreset = defaultActiveVideoPreset = nullptr;
    manualEchoPreset = manualDefaultEchoPreset = activeEchoPreset = defaultActiveEchoPreset = nullptr;
    activeAudioPreset = nullptr;
    encodeQuality = ENCODE_QUALITY;
    for (const VideoPointer &preset : settings.videoSettings)
        add(preset);
    for (const AudioPointer &preset : settings.audioSettings)
        add(preset);
    for (const EchoPointer &preset : settings.echoSettings)
        add(preset);
}

void TranslationSettingsManager::add(const VideoPointer &preset) {
    if (preset->isManual) {
        manualVideoPreset = preset;
        manualDefaultVideoPreset = preset->clone();
    } else {
        videoPreset.append(preset);
    }
    if (preset->isDefault)
        makeDefault(preset);
}

void TranslationSettingsManager::add(const AudioPointer &preset) {
    audioPreset.append(preset);
    if (preset->isDefault)
        makeDefault(preset);
}

void TranslationSettingsManager::add(const EchoPointer &preset) {
    if (preset->isManual) {
        manualEchoPreset = preset;
        manualDefaultEchoPreset = preset->clone();
    } else {
        echoPreset.append(preset);
    }
    if (preset->isDefault)
        makeDefault(preset);
}

void TranslationSettingsManager::makeDefault(const VideoPointer &preset) {
    activeVideoPreset = defaultActiveVideoPreset = preset;
    setCameraOptions();
}

void TranslationSettingsManager::makeDefault(const AudioPointer &preset) {
    activeAudioPreset = preset;
    encodeQuality = encodeQualityAt(int(audioPreset.indexOf(preset)));
    setMicrophoneOptions();
}

int TranslationSettingsManager::encodeQualityAt(int place) {
    return place >= 0 && place < int(std::size(encodeQualities)) ? encodeQualities[place] : 0;
}

void TranslationSettingsManager::makeDefault(const EchoPointer &preset) {
    activeEchoPreset = defaultActiveEchoPreset = preset;
    setMicrophoneOptions();
}

template<class Kind>
void TranslationSettingsManager::setDefault(const ObservableList<Kind> &presets, const QString &name) {
    for (const auto &preset : presets) {
        preset->isDefault = preset->name() == name;
        if (preset->isDefault)
            makeDefault(preset);
    }
}

void TranslationSettingsManager::setDefaultVideoPreset(const QString &name) {
    setDefault(videoPreset, name);
}

void TranslationSettingsManager::setDefaultAudioPreset(const QString &name) {
    setDefault(audioPreset, name);
}

void TranslationSettingsManager::setDefaultEchoPreset(const QString &name) {
    setDefault(echoPreset, name);
}

void TranslationSettingsManager::setActiveVideoPreset(const QString &name) {
    const auto activate = [&](const VideoPointer &preset) {
        if (!preset || preset->name() != name)
            return;
        activeVideoPreset = preset;
        setCameraOptions();
    };
    activate(manualVideoPreset);
    for (const VideoPointer &preset : videoPreset)
        activate(preset);
}

std::shared_ptr<UserBroadcastingSettings> TranslationSettingsManager::userSettings() const {
    auto settings = std::make_shared<UserBroadcastingSettings>();
    QVariantList cameras, microphones;
    for (const DeviceCamera &camera : Device::instance().cameras())
        cameras.append(camera.name);
    for (const QString &microphone : media::Devices::instance().microphones())
        microphones.append(microphone);
    settings->camList = cameras;
    settings->micList = microphones;
    settings->selectedCameraIndex = currentCameraIndex;
    settings->selectedMicrophoneIndex = currentMicrophoneIndex;
    settings->manualVideoSettings = manualVideoSettings();
    settings->manualAudioSettings = manualAudioSettings();
    settings->micGain = micGain;
    if (activeVideoPreset())
        settings->videoSettings = activeVideoPreset()->clone();
    if (activeAudioPreset())
        settings->audioSettings = activeAudioPreset;
    if (activeEchoPreset())
        settings->echoSettings = activeEchoPreset()->clone();
    settings->useEcho = useEcho;
    return settings;
}

} // namespace palvant
