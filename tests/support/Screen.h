#pragma once

#include "platform/widgets/PopUpLayer.h"
#include "support/Input.h"

namespace palvant::test {

// A main window for tests of pop-ups and message boxes.
class Screen : public QWidget {
public:
    Screen() { test::show(*this); }

    // The pop-up on top, if it is of this class.
    template<class Box = PopUp>
    Box *popUp() const {
        return layer.popUps().isEmpty() ? nullptr : dynamic_cast<Box *>(layer.popUps().last());
    }

    PopUpLayer layer{this};
};

} // namespace palvant::test
