#pragma once

#include <QRect>

namespace palvant::mobile {

class PopUpSizeManager {
public:
    // Returns a square. Its side is so many percent of the width or of the height, whichever is shorter.
    static QRect getPercentageSquare(int width, int height, int percent = 100) {
        const int side = std::min(width, height) * (percent > 0 ? percent : 100) / 100;
        return {0, 0, side, side};
    }
};

} // namespace palvant::mobile
