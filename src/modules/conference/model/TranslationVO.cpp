#include "modules/conference/model/TranslationVO.h"

#include "core/Const.h"
#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"

namespace palvant::conference {

TranslationVO::TranslationVO() {
    connect(this, &Record::fieldChanged, this, [this](const QString &field) {
        if (field == userId.name())
            followName();
        if (netStream())
            setUpStream(field);
    });
    followName();
}

void TranslationVO::clear() {
    disconnect(m_naming);
    removeNS();
}

// Applies the changed field to the stream. If the stream itself is new, applies all fields.
void TranslationVO::setUpStream(const QString &field) {
    const auto changes = [&](const FieldBase &one) {
        return field == one.name() || field == netStream.name();
    };
    NetStreamExtended &stream = *netStream();
    if (changes(userId))
        stream.name = userId->isEmpty() ? QString() : Const::BROADCAST_STREAM + userId;
    if (changes(invisible))
        stream.invisible = invisible;
    if (changes(volume) || changes(receiveAudio)) // some servers go on sending sound, so it is muted here
        stream.playback().setVolume(receiveAudio ? volume / 100 : 0);
    if (changes(receiveAudio))
        stream.receiveAudio(receiveAudio);
    if (changes(receiveVideo))
        stream.receiveVideo(receiveVideo);
}

void TranslationVO::followName() {
    disconnect(m_naming);
    if (userId->isEmpty()) {
        nameFreePlace();
        m_naming = connect(&Resource::i(), &Resource::textsChanged, this, &TranslationVO::nameFreePlace);
        return;
    }
    const auto user = ModelsFacade::getUserById(userId);
    name = user ? user->name : QString();
    if (user)
        m_naming =
            connect(user.get(), &Record::fieldChanged, this, [this, user = user.get()](const QString &field) {
                if (field == "name")
                    name = user->name;
            });
}

void TranslationVO::nameFreePlace() {
    name = text("conference", "labelNotSelected");
}

void TranslationVO::updateStream(const TranslationVO &other) {
    streamId = other.streamId;
    userId = other.userId;
}

std::shared_ptr<TranslationVO> TranslationVO::clone() const {
    auto copy = std::make_shared<TranslationVO>();
    copy->updateStream(*this);
    return copy;
}

void TranslationVO::write(ParamsReader &out) const {
    out.writeString(streamId);
    out.writeString(userId);
}

void TranslationVO::read(ParamsReader &in) {
    streamId = in.readString();
    userId = in.readString();
}

} // namespace palvant::conference
