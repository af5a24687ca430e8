#pragma once

#include "core/connection/ParamsReader.h"

namespace palvant::conference {

// One of the places where participants broadcast, and how this viewer wants to see it.
class TranslationVO final : public WireRecord {
public:
    TranslationVO();

    Field<bool> pining{this, "pining"};
    Field<double> volume{this, "volume", 85}; // of 100
    Field<bool> receiveVideo{this, "receiveVideo", true};
    Field<bool> receiveAudio{this, "receiveAudio", true};
    Field<QString> streamId{this, "streamId"};
    // The participant's, or what a free place is called.
    Field<QString> name{this, "name"};
    Field<bool> movedUp{this, "movedUp"}; // the model's own
    Field<bool> selected{this, "selected"};
    Field<bool> invisible{this, "invisible"};
    Field<QString> userId{this, "userId"}; // empty while nobody broadcasts here
    Field<bool> rendererReady{this, "rendererReady"};

    // Takes over what travels, and nothing else.
    void updateStream(const TranslationVO &other);
    std::shared_ptr<TranslationVO> clone() const;

    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
    QString lineOfText() const override { return name; }

private:
    void followName();
    void nameFreePlace();

    QMetaObject::Connection m_naming;
};

} // namespace palvant::conference
