#include "modules/conference/ConferenceModel.h"

#include "core/Const.h"
#include "core/ModelsFacade.h"
#include "core/events/SystemEvent.h"
#include "core/translationsettings/TranslationSettingsManager.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListModule.h"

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
    presence = false;
    settings.clearInit();
}

void ConferenceModel::removeExcessWindows(const std::vector<TranslationPointer> &windows) {
    removeIf([&](const TranslationVO &held) {
        return std::ranges::none_of(windows,
                                    [&](const auto &one) { return one->streamId() == held.streamId(); });
    });
}

void ConferenceModel::clearWindows() {
    removeIf([](const TranslationVO &) { return true; });
}

// A view may still hold a record that is removed. So clear() ends the stream of the record.
void ConferenceModel::removeIf(const std::function<bool(const TranslationVO &)> &leaves) {
    std::vector<TranslationPointer> leaving;
    for (const TranslationPointer &held : translationWindowsList) {
        if (leaves(*held))
            leaving.push_back(held);
    }
    for (const TranslationPointer &held : leaving) {
        translationWindowsList.remove(held);
        held->clear();
    }
}

void ConferenceModel::addWindows(const std::vector<TranslationPointer> &windows) {
    for (const TranslationPointer &window : windows) {
        window->createNS();
        const TranslationPointer held = getWindowById(window->streamId);
        if (held) {
            held->clear();
            translationWindowsList.replace(translationWindowsList.indexOf(held), window);
        } else {
            translationWindowsList.append(window);
        }
    }
    initializeComplete();
}

void ConferenceModel::removeWindows(const std::vector<TranslationPointer> &windows) {
    for (const TranslationPointer &window : windows) {
        const TranslationPointer held = getWindowById(window->streamId);
        if (!held)
            continue;
        translationWindowsList.remove(held);
        held->clear();
        if (window->userId() == ModelsFacade::getOwnUserId())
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

bool ConferenceModel::publishOwnStream(bool republish) {
    if (ownNetStream())
        return true;
    const int limit = TranslationSettingsManager::instance().translationsLimit;
    const int onAir = userslist::UsersListModule::getInstance().model()->totalConnections;
    if (!republish && limit >= 0 && onAir >= limit) {
        SystemEvent(SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS).dispatch();
        return false;
    }
    const auto stream = std::make_shared<NetStreamExtended>(ModelsFacade::getNetConnection());
    stream->setBufferTime(1);
    stream->publish(Const::BROADCAST_STREAM + ModelsFacade::getOwnUserId());
    ownNetStream = stream;
    return true;
}

void ConferenceModel::unpublishOwnStream() {
    if (const auto stream = ownNetStream()) {
        stream->clear();
        ownNetStream = nullptr;
    }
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
