#pragma once

namespace palvant {

// Tells screen readers what our images and all buttons are, and lets them press the buttons. Call it once,
// after the QApplication was made: it takes the place of Qt's own descriptions.
void hearControls();

// Properties that change what a screen reader says of a control. Set them to true.
namespace screenreader {
inline constexpr const char *opensMenu = "opensMenu";         // the button opens a menu
inline constexpr const char *namesNextStep = "namesNextStep"; // its name isn't its state, but the next one
inline constexpr const char *isNews = "isNews";               // the text is read as soon as it appears
} // namespace screenreader

} // namespace palvant
