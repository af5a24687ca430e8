#pragma once

#include "core/modules/BasicModel.h"
#include "lib/records/ObservableList.h"
#include "modules/conference/model/ConferenceSettings.h"
#include "modules/conference/model/TranslationVO.h"

namespace palvant::conference {

using TranslationPointer = std::shared_ptr<TranslationVO>;

// Who broadcasts in the room, and what the participant broadcasts.
class ConferenceModel final : public BasicModel {
public:
    // The settings parameter that names the moved-up place.
    static inline const QString MOVED_UP = "movedUp";

    ConferenceModel();

    Field<QString> portalAddress{this, "portalAddress"};
    ObservableList<TranslationVO> translationWindowsList;
    ConferenceSettings settings;

    // What the participant broadcasts, and what they last asked for: between the two lies some work.
    Field<bool> translatingVideo{this, "translatingVideo"};
    Field<bool> translatingAudio{this, "translatingAudio"};
    Field<bool> askedVideo{this, "askedVideo"};
    Field<bool> askedAudio{this, "askedAudio"};
    Field<std::shared_ptr<NetStreamExtended>> ownNetStream{this, "ownNetStream"};
    Field<bool> canTranslateAudio{this, "canTranslateAudio", true};
    Field<bool> canTranslateVideo{this, "canTranslateVideo", true};
    Field<bool> presence{this, "presence"};
    Field<QString> broadcastingMode{this, "broadcastingMode", "all"}; // or "video", "audio"
    Field<bool> showInfo{this, "showInfo"};
    Field<bool> changingBroadcasting{this, "changingBroadcasting"};
    // Switched on by a host, with the participant's consent.
    Field<bool> forcedMic{this, "forcedMic"};
    Field<bool> forcedCam{this, "forcedCam"};

    void setParams(const QVariantMap &params) override;
    void clearModel() override;

    // The whole list, as the server has it: first the excess goes, then the others come. One that is sent
    // again is a new record at the same place.
    void removeExcessWindows(const std::vector<TranslationPointer> &windows);
    void addWindows(const std::vector<TranslationPointer> &windows);

    void removeWindows(const std::vector<TranslationPointer> &windows);
    void updateWindows(const std::vector<TranslationPointer> &windows);
    void clearWindows();
    void swapWindows(qsizetype first, qsizetype second);
    TranslationPointer getWindowById(const QString &streamId) const;
    QStringList getAllCurrentStreams() const;

    // False when as many broadcast as the room allows. Who was on air just before may go on.
    bool publishOwnStream(bool republish = false);
    void unpublishOwnStream();

    // The stream id of the moved-up place; empty for none.
    QString selectedOT() const;
    void setSelectedOT(const QString &streamId);
    void setSettings(const QString &name, const QString &value);
    QString getModeration() const { return settings.moderation; }

private:
    void removeIf(const std::function<bool(const TranslationVO &)> &leaves);
};

} // namespace palvant::conference
