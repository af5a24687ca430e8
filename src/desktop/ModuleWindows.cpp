#include "desktop/ModuleWindows.h"

#include "core/Const.h"
#include "lib/texts/Resource.h"

namespace palvant::desktop {

namespace {

using Settings = controlpanel::ViewSettingsPointer;

// A module whose view is still to come.
class EmptyWindow final : public ResizableWindowExtended {
public:
    explicit EmptyWindow(const Settings &settings) : ResizableWindowExtended(settings) {
        setTitle();
        connect(&Resource::i(), &Resource::textsChanged, this, &EmptyWindow::setTitle);
    }

private:
    void setTitle() { setWindowTitle(text("desktop", viewSettigns->name)); }
};

template<class Window>
ResizableWindowExtended *make(const Settings &settings) {
    return new Window(settings);
}

// By the names under which the server knows them.
const QHash<QString, ResizableWindowExtended *(*)(const Settings &)> windows{
    {Const::CONFERENCE_VIEW, make<EmptyWindow>}, {Const::CHAT_VIEW, make<EmptyWindow>},
    {Const::USERS_LIST_VIEW, make<EmptyWindow>}, {Const::SHARE_WINDOW, make<EmptyWindow>},
    {Const::POLL_VIEW, make<EmptyWindow>},
};

} // namespace

ResizableWindowExtended *getViewByName(const Settings &settings) {
    const auto make = windows.value(settings->name);
    return make ? make(settings) : nullptr;
}

} // namespace palvant::desktop
