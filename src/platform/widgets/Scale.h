#pragma once

namespace palvant {

// Everything is laid out in design pixels, those of a screen of 320 dpi. One factor brings them to Qt's
// pixels: 0.5 on a computer, so that a window of 640 x 360 holds 1280 x 720 of them.
double scale();

// Set once at start, before the first view.
void setScale(double factor);

int dp(double designPixels);

} // namespace palvant
