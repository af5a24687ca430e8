#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/conference/model/ConferenceSettings.h"
#include "modules/conference/model/TranslationVO.h"

namespace palvant::conference {

using TranslationPointer = std::shared_ptr<TranslationVO>;

// The places in which participants broadcast, and what this participant broadcasts.
class ConferenceModel final : public BasicModel {
public:
    // The name of the room's setting that says which place is moved up.
    static inline const QString MOVED_UP = "movedUp";

    ConferenceModel();

    Field<QString> portalAddress{this, "portalAddress"};
    ObservableList<TranslationVO> translationWindowsList;
    ConferenceSettings settings;

    // `translating...` is what the participant broadcasts now, `asked...` is what the participant has asked
    // for last. It takes a moment until the first follows the second.
    Field<bool> translatingVideo{this, "translatingVideo"};
    Field<bool> translatingAudio{this, "translatingAudio"};
    Field<bool> askedVideo{this, "askedVideo"};
    Field<bool> askedAudio{this, "askedAudio"};
    // Whether the others see and hear the participant. This must not be shown before: who begins to speak at
    // once would lose the first words.
    bool isSeen() const { return translatingVideo && askedVideo; }
    bool isHeard() const { return translatingAudio && askedAudio; }
    Field<std::shared_ptr<NetStreamExtended>> ownNetStream{this, "ownNetStream"};
    Field<bool> canTranslateAudio{this, "canTranslateAudio", true};
    Field<bool> canTranslateVideo{this, "canTranslateVideo", true};
    Field<bool> presence{this, "presence"};
    Field<QString> broadcastingMode{this, "broadcastingMode", "all"}; // or "video", "audio"
    Field<bool> showInfo{this, "showInfo"};
    Field<bool> changingBroadcasting{this, "changingBroadcasting"};
    // Whether a host has started the device, with the participant's consent.
    Field<bool> forcedMic{this, "forcedMic"};
    Field<bool> forcedCam{this, "forcedCam"};

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

    // To take over the whole list of the server, call removeExcessWindows() first, then addWindows(). If a
    // place is sent again, its new record takes the place of the old one in the list.
    void removeExcessWindows(const std::vector<TranslationPointer> &windows);
    void addWindows(const std::vector<TranslationPointer> &windows);

    void removeWindows(const std::vector<TranslationPointer> &windows);
    void updateWindows(const std::vector<TranslationPointer> &windows);
    void clearWindows();
    void swapWindows(qsizetype first, qsizetype second);
    TranslationPointer getWindowById(const QString &streamId) const;
    QStringList getAllCurrentStreams() const;

    // Returns false if as many participants broadcast as the room allows. With `republish`, the limit isn't
    // checked, since the participant was on air a moment ago.
    bool publishOwnStream(bool republish = false);
    void unpublishOwnStream();

    // The stream id of the place that is moved up, or an empty text if there is no such place.
    QString selectedOT() const;
    void setSelectedOT(const QString &streamId);
    void setSettings(const QString &name, const QString &value);
    QString getModeration() const { return settings.moderation; }

private:
    void removeIf(const std::function<bool(const TranslationVO &)> &leaves);
};

} // namespace palvant::conference
