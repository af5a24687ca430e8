#include "mobile/chat/ShownMessages.h"

#include "modules/chat/model/Chat.h"
#include "modules/permissions/PermissionsFacade.h"
#include "modules/personaldata/PersonalDataFacade.h"

namespace palvant::mobile {

using permissions::PermissionVO;

static permissions::PermissionPointer moderation() {
    return ModelsFacade::getOwnPermissionByName(PermissionVO::CHAT_MODERATION);
}

ShownMessages::ShownMessages(QObject *parent) : QSortFilterProxyModel(parent) {
    connect(moderation().get(), &Record::fieldChanged, this, &ShownMessages::invalidateRowsFilter);
}

bool ShownMessages::filterAcceptsRow(int row, const QModelIndex &) const {
    const auto message = static_cast<ObservableList<chat::MessageVO> *>(sourceModel())->at(row);
    return !message->hidden || message->userId == ModelsFacade::getOwnUserId() || moderation()->value;
}

} // namespace palvant::mobile
