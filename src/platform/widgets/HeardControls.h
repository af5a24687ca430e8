#pragma once

namespace palvant {

// Tells screen readers what our images and all buttons are, and takes their presses. Goes before Qt's own
// answers, so the QApplication has to be there.
void hearControls();

} // namespace palvant
