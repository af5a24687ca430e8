#pragma once

namespace palvant::controlpanel {

// The room's discussion owns the models that its modules work on. The program's main part makes it before
// those modules, and hands each one its model.
struct DiscussionVO {
    int id = 0;
};

} // namespace palvant::controlpanel
