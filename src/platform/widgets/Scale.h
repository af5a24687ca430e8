#pragma once

namespace palvant {

// All sizes are given in design pixels: the pixels of a screen with 320 dpi. One factor turns them into Qt's
// pixels. At a computer it is 0.5, so a window of 640 x 360 is 1280 x 720 design pixels large.
double scale();

// Call this once, before the first view is made.
void setScale(double factor);

int dp(double designPixels);

} // namespace palvant
