#include "modules/conference/ConferenceModel.h"

#include "core/Const.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/model/UserVO.h"

namespace palvant::conference {

ConferenceModel::ConferenceModel() {
    connect(&settings, &Record::fieldChanged, this, [this] {
        if (settings.moderation() != ConferenceSettings::POSTMODERATION)
            presence = false;
    });
}

void ConferenceModel::setParams(const QVariantMap &params) {
    BasicModel::setParams(params);
    portalAddress = param("portalAddress");
    userslist::UserVO::portalAddress = portalAddress;
}

void ConferenceModel::clearModel() {
    BasicModel::clearModel();
    clearWindows();
    settings.clearInit();
}

void ConferenceModel::removeExcessWindows(const std::vector<TranslationPointer> &windows) {
    translationWindowsList.removeIf([&](const TranslationVO &held) {
        return std::ranges::none_of(windows,
                                    [&](const auto &one) { return one->streamId() == held.streamId(); });
    });
}

void ConferenceModel::addWindows(const std::vector<TranslationPointer> &windows) {
    for (const TranslationPointer &window : windows) {
        const qsizetype place = translationWindowsList.indexOf(getWindowById(window->streamId));
        if (place < 0)
            translationWindowsList.append(window);
        else
            translationWindowsList.replace(place, window);
    }
    initializeComplete();
}

void ConferenceModel::removeWindows(const std::vector<TranslationPointer> &windows) {
    for (const TranslationPointer &window : windows) {
        if (translationWindowsList.remove(getWindowById(window->streamId)) &&
            window->userId() == ModelsFacade::getOwnUserId())
            presence = false;
    }
}

void ConferenceModel::updateWindows(const std::vector<TranslationPointer> &windows) {
    for (const TranslationPointer &window : windows) {
        if (const TranslationPointer held = getWindowById(window->streamId))
            held->updateStream(*window);
    }
}

void ConferenceModel::swapWindows(qsizetype first, qsizetype second) {
    if (first == second)
        return;
    translationWindowsList.move(first, second);
    translationWindowsList.move(first < second ? second - 1 : second + 1, first);
}

TranslationPointer ConferenceModel::getWindowById(const QString &streamId) const {
    return translationWindowsList.find([&](const TranslationVO &one) { return one.streamId() == streamId; });
}

QStringList ConferenceModel::getAllCurrentStreams() const {
    QStringList streams;
    for (const TranslationPointer &window : translationWindowsList)
        streams.append(Const::BROADCAST_STREAM + window->userId());
    return streams;
}

QString ConferenceModel::selectedOT() const {
    const TranslationPointer up =
        translationWindowsList.find([](const TranslationVO &one) { return one.movedUp(); });
    return up ? up->streamId : QString("");
}

void ConferenceModel::setSelectedOT(const QString &streamId) {
    if (streamId == selectedOT())
        return;
    for (const TranslationPointer &window : translationWindowsList)
        window->movedUp = false;
    if (const TranslationPointer up = streamId.isEmpty() ? nullptr : getWindowById(streamId))
        up->movedUp = true;
}

void ConferenceModel::setSettings(const QString &name, const QString &value) {
    if (name == MOVED_UP)
        setSelectedOT(value);
}

} // namespace palvant::conference
