#pragma once

#include "desktop/PopupGroupExtended.h"

namespace palvant {
class Button;
class UserBroadcastingSettings;
} // namespace palvant

namespace palvant::desktop {

class AudioSettingsView;
class VideoSettingsView;

// The participant's camera and microphone. What is chosen is in force, and kept, from OK or Apply on.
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
