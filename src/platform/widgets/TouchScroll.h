#pragma once

class QAbstractScrollArea;
class QScrollArea;
class QWidget;

namespace palvant {

// Lets a finger move the content, which glides on for a while when the finger has left it. A drag that starts
// on a button does not press the button.
void scrollByTouch(QAbstractScrollArea *area);

// Makes a scroll area around a page that may be longer than the room for it. The area has no background.
QScrollArea *scrollArea(QWidget *page);

} // namespace palvant
