#pragma once

class QAbstractScrollArea;
class QScrollArea;
class QWidget;

namespace palvant {

// Lets a finger move the content, which goes on for a while when it is let go. A drag that starts on a button
// does not press it.
void scrollByTouch(QAbstractScrollArea *area);

// Shows a page that may be longer than the room for it. What lies behind shows through.
QScrollArea *scrollArea(QWidget *page);

} // namespace palvant
