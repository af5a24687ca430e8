#include "modules/chat/views/ShownMessages.h"

#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::chat {

using permissions::PermissionVO;

ShownMessages::ShownMessages(QObject *parent, const ChatSettings *settings)
    : QObject(parent), m_settings(settings) {
    connect(&m_timer, &Timer::ticked, this, &ShownMessages::commit);
    permissions::follow(this, {PermissionVO::CHAT_MODERATION}, [this](bool isModerator) {
        m_isModerator = isModerator;
        changed();
    });
    if (settings)
        connect(settings, &Record::fieldChanged, this, &ShownMessages::changed);
}

void ShownMessages::setSource(const ObservableList<MessageVO> *messages) {
    if (m_source)
        m_source->disconnect(this);
    m_source = messages;
    if (m_source) {
        connect(m_source, &ObservableListBase::listChanged, this, &ShownMessages::changed);
        connect(m_source, &ObservableListBase::recordChanged, this, &ShownMessages::changed);
    }
    commit();
}

// The timer isn't started again while it runs. Otherwise, steady changes would delay the list for ever.
void ShownMessages::changed() {
    if (!std::exchange(m_isWaiting, true))
        m_timer.start();
}

void ShownMessages::commit() {
    m_timer.stop();
    m_isWaiting = false;
    const bool seesHidden =
        m_isModerator && (!m_settings || m_settings->mode == ChatSettings::MODE_MODERATION);
    std::vector<std::shared_ptr<MessageVO>> shown;
    if (m_source) {
        for (const auto &message : *m_source) {
            if (!message->hidden || message->userId == ModelsFacade::getOwnUserId() || seesHidden)
                shown.push_back(message);
        }
    }
    list.removeIf([&](const MessageVO &message) {
        return std::ranges::none_of(shown,
                                    [&](const auto &one) { return one->messageId == message.messageId; });
    });
    for (qsizetype i = 0; i < qsizetype(shown.size()); ++i) {
        const auto &message = shown[std::size_t(i)];
        if (i < list.size() && list.at(i)->messageId == message->messageId)
            list.replace(i, message);
        else
            list.insert(i, message);
    }
    list.removeAt(qsizetype(shown.size()), list.size() - qsizetype(shown.size()));
}

} // namespace palvant::chat
