#include "desktop/chat/WhomDropDownList.h"

#include "lib/texts/Resource.h"
#include "modules/chat/views/WhomItemRenderer.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/userslist/UsersListFacade.h"

#include <QListView>

namespace palvant::desktop {

using chat::WhomVO;

static bool isSame(const WhomVO &one, const WhomVO &other) {
    return one.userId == other.userId && one.chatId == other.chatId;
}

WhomDropDownList::WhomDropDownList() {
    auto *list = new QListView;
    list->setUniformItemSizes(true); // there may be thousands of participants
    setView(list);
    setItemDelegate(new chat::WhomItemRenderer(this));
    setModel(&m_entries);
    setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon); // a long name must not widen the chat
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);

    connect(&ModelsFacade::getUsersList(), &ObservableListBase::recordChanged, this,
            [this](const Record *user, const QString &field) {
                if (field == "name" && static_cast<const userslist::UserVO *>(user)->id == m_selected->userId)
                    m_commit.mark();
            });
    connect(&Resource::i(), &Resource::textsChanged, this, &WhomDropDownList::showSelected);
    connect(this, &QComboBox::activated, this, [this](int index) {
        const std::shared_ptr<WhomVO> chosen = m_entries.at(index);
        emit whomDropDownChange(*chosen);
        showSelected(); // the chat view has called select() by now
    });
    showSelected();
}

void WhomDropDownList::select(const std::shared_ptr<WhomVO> &reader) {
    m_selected = reader;
    showSelected();
}

void WhomDropDownList::showSelected() {
    setAccessibleName(text("chat", "labelWhom"));
    if (!view()->isVisible())
        list({});
}

void WhomDropDownList::list(const std::vector<std::shared_ptr<WhomVO>> &users) {
    std::vector<std::shared_ptr<WhomVO>> entries{std::make_shared<WhomVO>(text("chat", "labelToAll"))};
    const auto isSelected = [this](const auto &whom) { return isSame(*whom, *m_selected); };
    if (!isSelected(entries.front()) && std::ranges::none_of(users, isSelected)) {
        if (const auto user = ModelsFacade::getUserById(m_selected->userId))
            m_selected->label = user->name;
        entries.push_back(m_selected);
    }
    entries.insert(entries.end(), users.begin(), users.end());
    const auto selected = std::ranges::find_if(entries, isSelected) - entries.begin();
    m_entries.assign(entries);
    setCurrentIndex(int(selected));
}

void WhomDropDownList::showPopup() {
    std::vector<std::shared_ptr<WhomVO>> users;
    if (permissions::isAllowed({permissions::PermissionVO::CHAT_OPEN_PRIVATE_CHAT})) {
        const QString ownId = ModelsFacade::getOwnUserId();
        for (const auto &user : ModelsFacade::getUsersList()) {
            if (user->id != ownId)
                users.push_back(std::make_shared<WhomVO>(user->name, user->id));
        }
        std::ranges::stable_sort(users, {}, [](const auto &whom) -> const QString & { return whom->label; });
    }
    list(users);
    QComboBox::showPopup();
}

void WhomDropDownList::initStyleOption(QStyleOptionComboBox *option) const {
    QComboBox::initStyleOption(option);
    option->currentIcon = chat::WhomItemRenderer::pictureOf(*m_selected);
}

// Qt reports the choice after this function, by its place in the list. So the list may only be shortened
// later.
void WhomDropDownList::hidePopup() {
    QComboBox::hidePopup();
    m_commit.mark();
}

// In a usual combo box, arrow keys and letters choose an entry at once. This would open a private chat with
// each participant on the way. So they open the list here.
void WhomDropDownList::keyPressEvent(QKeyEvent *event) {
    if (event->text().trimmed().isEmpty() && event->key() != Qt::Key_Up && event->key() != Qt::Key_Down)
        QComboBox::keyPressEvent(event);
    else
        showPopup();
}

} // namespace palvant::desktop
