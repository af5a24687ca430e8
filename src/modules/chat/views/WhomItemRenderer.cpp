#include "modules/chat/views/WhomItemRenderer.h"

#include "lib/records/ObservableList.h"
#include "modules/chat/ChatFacade.h"
#include "modules/chat/model/ChatSettings.h"
#include "modules/chat/model/PrivateChat.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::chat {

namespace {

std::shared_ptr<Chat> chatOf(const WhomVO &whom) {
    return PVAPI::chatGetAllChats().find([&](const Chat &chat) { return chat.id == whom.chatId; });
}

bool hasNews(const WhomVO &whom) {
    const auto chat = chatOf(whom);
    return chat && chat->hasNews() && ModelsFacade::getChatSettings().hasMarks();
}

} // namespace

QIcon WhomItemRenderer::pictureOf(const WhomVO &whom) {
    const bool isForOne = !whom.userId->isEmpty() || dynamic_cast<const PrivateChat *>(chatOf(whom).get());
    const int side = dp(theme::iconSmall);
    return picture(isForOne ? "lock" : "people", hasNews(whom) ? theme::accent : theme::textMuted,
                   {side, side}, qApp->devicePixelRatio());
}

QSize WhomItemRenderer::sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const {
    return {0, dp(theme::touch)};
}

void WhomItemRenderer::initStyleOption(QStyleOptionViewItem *option, const QModelIndex &index) const {
    QStyledItemDelegate::initStyleOption(option, index);
    const auto record = index.data(ObservableListBase::RecordRole).value<std::shared_ptr<Record>>();
    const auto &whom = static_cast<const WhomVO &>(*record);
    option->decorationSize = {dp(theme::iconSmall), dp(theme::iconSmall)};
    option->icon = pictureOf(whom);
    if (hasNews(whom))
        option->font = theme::font(theme::Text::Strong);
    option->features |= QStyleOptionViewItem::HasDecoration;
}

} // namespace palvant::chat
