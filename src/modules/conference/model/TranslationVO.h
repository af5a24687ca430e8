#pragma once

#include "core/streams/IRecordNetStream.h"
#include "lib/records/ParamsReader.h"

namespace palvant::conference {

// One of the places where participants broadcast, and how this viewer wants to see it. It plays nothing
// itself: a view does.
class TranslationVO final : public WireRecord, public ITranslationVO {
public:
    TranslationVO();

    Field<bool> pining{this, "pining"};
    // These hold for every stream that is played here.
    Field<double> volume{this, "volume", 85}; // of 100
    Field<bool> receiveVideo{this, "receiveVideo", true};
    Field<bool> receiveAudio{this, "receiveAudio", true};
    Field<QString> streamId{this, "streamId"};
    // The participant's, or what a free place is called.
    Field<QString> name{this, "name"};
    Field<bool> movedUp{this, "movedUp"}; // the model's own
    Field<bool> selected{this, "selected"};
    Field<std::shared_ptr<NetStreamExtended>> netStream{this, "netStream"};
    Field<bool> invisible{this, "invisible"};
    Field<QString> userId{this, "userId"}; // empty while nobody broadcasts here
    Field<bool> rendererReady{this, "rendererReady"};

    // Ends the stream, and follows nobody's name any more.
    void clear();

    // Takes over what travels, and nothing else.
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
