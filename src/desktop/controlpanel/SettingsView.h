#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Button;
class UserBroadcastingSettings;
} // namespace palvant

namespace palvant::desktop {

class AudioSettingsView;
class VideoSettingsView;

// The settings of the participant's camera and microphone. OK and Apply save them and use them at once.
class SettingsView : public PopupGroupExtended {
    Q_OBJECT

public:
    enum Page { Camera, Microphone };

    explicit SettingsView(Page page);

    static void showSettingsInfo(Page page);

protected:
    using Settings = std::shared_ptr<UserBroadcastingSettings>;

    SettingsView(const QString &title, const Settings &settings, bool isOwn, Page page);

    virtual void send(const UserBroadcastingSettings &settings);

private:
    void setChanged(bool changed);
    void apply();

    const Settings m_settings;
    VideoSettingsView *const videoSettings;
    AudioSettingsView *const audioSettings;
    Button *const okButton;
    Button *const applyButton;
};

} // namespace palvant::desktop
