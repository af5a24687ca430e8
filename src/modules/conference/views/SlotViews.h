#pragma once

#include "modules/conference/ConferenceModel.h"

namespace palvant::conference {

// Makes a view for each place in the room's list, in the same order. A place that stays in the list keeps its
// view, which goes on playing.
template<class View, class Make>
void followSlots(const ConferenceModel &model, std::vector<View *> &views, Make make) {
    std::vector<View *> before = std::exchange(views, {});
    for (const TranslationPointer &slot : model.translationWindowsList) {
        const auto known = std::ranges::find_if(
            before, [&](const View *view) { return view->data()->streamId() == slot->streamId(); });
        if (known == before.end()) {
            views.push_back(make(slot));
        } else {
            (*known)->setData(slot);
            views.push_back(*known);
            before.erase(known);
        }
    }
    qDeleteAll(before);
}

} // namespace palvant::conference
