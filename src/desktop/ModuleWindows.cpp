#include "desktop/ModuleWindows.h"

#include "core/Const.h"
#include "core/PlayerType.h"
#include "desktop/chat/ChatView.h"
#include "desktop/conference/ConferenceView.h"
#include "desktop/polls/PollsView.h"
#include "desktop/share/ShareView.h"
#include "desktop/userslist/UsersListView.h"
#include "lib/texts/Resource.h"

namespace palvant::desktop {

namespace {

using Settings = controlpanel::ViewSettingsPointer;

// A window with a title, but without content.
class EmptyWindow : public ResizableWindowExtended {
public:
    explicit EmptyWindow(const Settings &settings) : ResizableWindowExtended(settings) {
        setTitle();
        connect(&Resource::i(), &Resource::textsChanged, this, &EmptyWindow::setTitle);
    }

private:
    void setTitle() { setWindowTitle(text("desktop", viewSettigns->name)); }
};

class ChatWindow final : public EmptyWindow {
public:
    explicit ChatWindow(const Settings &settings) : EmptyWindow(settings) {
        auto *view = new ChatView;
        setContent(view);
        connect(view, &ChatView::chatChosen, this, [this] {
            if (!PlayerType::isWeb())
                return;
            showHere();
            bringToFront();
        });
    }
};

template<class Window>
ResizableWindowExtended *make(const Settings &settings) {
    return new Window(settings);
}

// The keys are the names that the server uses.
const QHash<QString, ResizableWindowExtended *(*)(const Settings &)> windows{
    {Const::CONFERENCE_VIEW, make<ConferenceView>},
    {Const::CHAT_VIEW, make<ChatWindow>},
    {Const::USERS_LIST_VIEW, make<UsersListView>},
    {Const::SHARE_WINDOW, make<ShareView>},
    {Const::POLL_VIEW, make<PollsView>},
};

} // namespace

ResizableWindowExtended *getViewByName(const Settings &settings) {
    const auto make = windows.value(settings->name);
    return make ? make(settings) : nullptr;
}

} // namespace palvant::desktop
