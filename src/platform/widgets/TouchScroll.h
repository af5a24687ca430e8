#pragma once

class QAbstractScrollArea;

namespace palvant {

// Lets a finger move the content, which goes on for a while when it is let go. A drag that starts on a button
// does not press it.
void scrollByTouch(QAbstractScrollArea *area);

} // namespace palvant
