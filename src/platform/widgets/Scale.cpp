#include "platform/widgets/Scale.h"

namespace palvant {

static double factor = 0.5;

double scale() {
    return factor;
}

void setScale(double newFactor) {
    factor = newFactor;
}

int dp(double designPixels) {
    return qRound(designPixels * factor);
}

} // namespace palvant
