#include "core/translationsettings/TranslationSettingsManager.h"

#include "lib/log/Guard.h"

namespace palvant {

namespace {

bool isGranted(Device::Access access) {
    return Device::instance().permission(access) == Permission::Granted;
}

void request(Device::Access access, const TranslationSettingsManager::Answered &answered) {
    if (isGranted(access))
        return answered(TranslationSettingsManager::GRANTED);
    Device::instance().requestPermission(access, [answered](Permission permission) {
        const QString &answer = permission == Permission::Granted  ? TranslationSettingsManager::GRANTED
                                : permission == Permission::Denied ? TranslationSettingsManager::DENIED
                                                                   : TranslationSettingsManager::UNKNOWN;
        guarded(u"requestPermission", [&] { answered(answer); });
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
    return manager;
}

bool TranslationSettingsManager::isCameraPermissionGranted() {
    return isGranted(Device::Access::Camera);
}

bool TranslationSettingsManager::isMicrophonePermissionGranted() {
    return isGranted(Device::Access::Microphone);
}

void TranslationSettingsManager::requestCamera(Answered answered) {
    request(Device::Access::Camera, answered);
}

void TranslationSettingsManager::requestMicrophone(Answered answered) {
    request(Device::Access::Microphone, answered);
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

void TranslationSettingsManager::setMobileCamera(const QString &camera) {
    m_mobileCamera = camera;
    emit cameraChanged();
}

} // namespace palvant
