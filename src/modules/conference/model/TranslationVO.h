#pragma once

#include "core/streams/IRecordNetStream.h"
#include "lib/records/ParamsReader.h"

namespace palvant::conference {

// One of the places in which participants broadcast, and how this participant wants to see and hear it. A
// record doesn't play the stream; a view does.
class TranslationVO final : public WireRecord, public ITranslationVO {
public:
    TranslationVO();

    Field<bool> pining{this, "pining"};
    // These stay the same when another stream is played in this place.
    Field<double> volume{this, "volume", 85}; // of 100
    Field<bool> receiveVideo{this, "receiveVideo", true};
    Field<bool> receiveAudio{this, "receiveAudio", true};
    Field<QString> streamId{this, "streamId"};
    // The participant's name, or the label of a free place.
    Field<QString> name{this, "name"};
    Field<bool> movedUp{this, "movedUp"}; // set only by ConferenceModel
    Field<bool> selected{this, "selected"};
    Field<std::shared_ptr<NetStreamExtended>> netStream{this, "netStream"};
    Field<bool> invisible{this, "invisible"};
    Field<QString> userId{this, "userId"}; // empty while nobody broadcasts here
    Field<bool> rendererReady{this, "rendererReady"};

    // Ends the stream, and stops following the participant's name.
    void clear();

    // Copies only the fields that the server sends.
    void updateStream(const TranslationVO &other);
    std::shared_ptr<TranslationVO> clone() const;

    Field<std::shared_ptr<NetStreamExtended>> &netStreamField() override { return netStream; }
    Field<QString> &userIdField() override { return userId; }

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }

private:
    void setUpStream(const QString &field);
    void followName();
    void nameFreePlace();

    QMetaObject::Connection m_naming;
};

} // namespace palvant::conference
