#pragma once

#include <QColor>
#include <QFont>
#include <QLoggingCategory>

// The look of the program. Views use the names from here, never a number of their own. Sizes are in design
// pixels: dp() turns them into Qt's.
namespace palvant::theme {

// The backgrounds: the room, then bars and panels in it, then boxes and controls on those, then a pressed
// control.
inline constexpr QColor background{0x0F, 0x12, 0x15};
inline constexpr QColor surface{0x18, 0x1C, 0x21};
inline constexpr QColor raised{0x25, 0x2B, 0x32};
inline constexpr QColor pressed{0x34, 0x3C, 0x46};
inline constexpr QColor over{0xFF, 0xFF, 0xFF, 0x14};  // on a control under the mouse
inline constexpr QColor shade{0x06, 0x08, 0x0A, 0xB8}; // over everything below a modal box

inline constexpr QColor divider{0x2E, 0x35, 0x3D};
inline constexpr QColor outline{0x6F, 0x7B, 0x89}; // around fields in which one can type or choose

inline constexpr QColor text{0xEE, 0xF1, 0xF4};
inline constexpr QColor textMuted{0xA6, 0xB0, 0xBC};

// The only bright colour: for the next step, and for what is switched on.
inline constexpr QColor accent{0x45, 0xCF, 0x9B};
inline constexpr QColor accentPressed{0x33, 0xAD, 0x80};
inline constexpr QColor textOnAccent{0x04, 0x23, 0x1A};
inline constexpr QColor accentSurface{0x16, 0x38, 0x30}; // behind private chats and what is selected

inline constexpr QColor danger{0xFF, 0x81, 0x78}; // for faults, and for steps that can't be undone
inline constexpr QColor textOnDanger{0x2B, 0x07, 0x05};

inline constexpr double disabledOpacity = 0.5;

// What the participant points with.
enum class Density { Finger, Mouse };
Density density();
// Call this before any view is made.
void setDensity(Density density);

// A size has two values: one for a finger and one for a mouse.
class Size {
public:
    constexpr Size(int both = 0) : Size(both, both) {}
    constexpr Size(int finger, int mouse) : m_finger(finger), m_mouse(mouse) {}
    operator int() const { return density() == Density::Mouse ? m_mouse : m_finger; }

private:
    int m_finger;
    int m_mouse;
};

inline constexpr Size touch{86, 56}; // the height of everything that can be pressed
inline constexpr Size row{64, 56};   // the height of a row in a list
inline constexpr Size icon{48, 36};
inline constexpr Size iconSmall{40, 32}; // beside text

inline constexpr Size gapSmall{8, 8};
inline constexpr Size gap{16, 12};
inline constexpr Size margin{32, 24};
inline constexpr Size line{2, 2};

inline constexpr Size radiusSmall{12, 8};
inline constexpr Size radius{20, 10};
inline constexpr Size radiusLarge{28, 16}; // boxes over the view

// How long movements take, in milliseconds.
inline constexpr int quick = 120;
inline constexpr int slide = 220;

enum class Text { Caption, Body, Strong, Title, Headline };
QFont font(Text role = Text::Body);
// The width that a line of text needs. QFontMetrics can round it down, and then the text would end in an
// ellipsis.
int widthOf(const QString &line, const QFont &font);

// Logs unknown names of styles and pictures.
Q_DECLARE_LOGGING_CATEGORY(log)

// Gives the program this look, and describes its controls to screen readers. Call it once, after setScale().
void apply();

} // namespace palvant::theme
