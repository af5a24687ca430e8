#include "desktop/controlpanel/EmotionDropDownList.h"

#include "lib/texts/Resource.h"
#include "modules/userslist/UsersListFacade.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/Menus.h"

namespace palvant::desktop {

using userslist::UserVO;

static const QMap<QString, QString> &emotions() {
    static const QMap<QString, QString> pictures{
        {UserVO::AGREE, "agree"}, {UserVO::DISAGREE, "disagree"}, {UserVO::SAD, "sad"}};
    return pictures;
}

EmotionDropDownList::EmotionDropDownList() : ToggleButtonWithIcon("emotion"), m_menu(new QMenu(this)) {
    openByButton(this, m_menu);
    connect(&Resource::i(), &Resource::textsChanged, this, &EmotionDropDownList::build);
    build();
}

void EmotionDropDownList::build() {
    constexpr TextsOf label{"controlpanel"};
    setTip(label("btnEmotion"));
    m_menu->clear();
    const auto add = [this](const QString &label, const QString &code) {
        QAction *entry = m_menu->addAction(label);
        connect(entry, &QAction::triggered, this,
                [code] { PVAPI::usersListSetUserParameter("emotions", code); });
        return entry;
    };
    for (const auto &[code, picture] : emotions().asKeyValueRange())
        add(label("emotion_" + picture), code)->setIcon(palvant::icon(picture, theme::text));
    m_menu->addSeparator();
    add(label("emotion_none"), "");
}

void EmotionDropDownList::setEmotion(const QString &code) {
    setPicture(emotions().value(code, "emotion"));
}

} // namespace palvant::desktop
