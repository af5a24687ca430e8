#pragma once

namespace palvant {

// Tells screen readers what our images and all buttons are, and lets them press the buttons. Call it once,
// after the QApplication was made: it takes the place of Qt's own descriptions.
void hearControls();

} // namespace palvant
