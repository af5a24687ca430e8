#pragma once

#include <QColor>
#include <QFont>
#include <QLoggingCategory>

// The look of the product. Views name a role from here, never a number. Sizes are design pixels, for dp().
namespace palvant::theme {

// What lies behind: the room itself, bars and panels on it, boxes and controls on those, a pressed one.
inline constexpr QColor background{0x0F, 0x12, 0x15};
inline constexpr QColor surface{0x18, 0x1C, 0x21};
inline constexpr QColor raised{0x25, 0x2B, 0x32};
inline constexpr QColor pressed{0x34, 0x3C, 0x46};
inline constexpr QColor over{0xFF, 0xFF, 0xFF, 0x14};  // on what the mouse would press
inline constexpr QColor shade{0x06, 0x08, 0x0A, 0xB8}; // over everything beneath a modal box

inline constexpr QColor divider{0x2E, 0x35, 0x3D};
inline constexpr QColor outline{0x6F, 0x7B, 0x89}; // where something can be typed or chosen

inline constexpr QColor text{0xEE, 0xF1, 0xF4};
inline constexpr QColor textMuted{0xA6, 0xB0, 0xBC};

// The one accent: the next step, and what is switched on.
inline constexpr QColor accent{0x45, 0xCF, 0x9B};
inline constexpr QColor accentPressed{0x33, 0xAD, 0x80};
inline constexpr QColor textOnAccent{0x04, 0x23, 0x1A};
inline constexpr QColor accentSurface{0x16, 0x38, 0x30}; // behind what is between two participants

inline constexpr QColor danger{0xFF, 0x81, 0x78}; // faults, and what can't be taken back
inline constexpr QColor textOnDanger{0x2B, 0x07, 0x05};

inline constexpr double disabledOpacity = 0.5;

// Who points at the controls.
enum class Density { Finger, Mouse };
Density density();
// Before the views are made that follow it.
void setDensity(Density density);

// A size has two values, one for each density.
class Size {
public:
    constexpr Size(int both = 0) : Size(both, both) {}
    constexpr Size(int finger, int mouse) : m_finger(finger), m_mouse(mouse) {}
    operator int() const { return density() == Density::Mouse ? m_mouse : m_finger; }

private:
    int m_finger;
    int m_mouse;
};

inline constexpr Size touch{86, 56}; // the height of whatever can be hit
inline constexpr Size row{64, 56};   // of a list
inline constexpr Size icon{48, 36};
inline constexpr Size iconSmall{40, 32}; // beside text

inline constexpr Size gapSmall{8, 8};
inline constexpr Size gap{16, 12};
inline constexpr Size margin{32, 24};
inline constexpr Size line{2, 2};

inline constexpr Size radiusSmall{12, 8};
inline constexpr Size radius{20, 10};
inline constexpr Size radiusLarge{28, 16}; // boxes over the view

// Milliseconds.
inline constexpr int quick = 120;
inline constexpr int slide = 220;

enum class Text { Caption, Body, Strong, Title, Headline };
QFont font(Text role = Text::Body);
// What a line of text needs. QFontMetrics rounds down as well, and the text would end in an ellipsis.
int widthOf(const QString &line, const QFont &font);

// Where unknown names of styles and pictures are reported.
Q_DECLARE_LOGGING_CATEGORY(log)

// Gives the program this look, and its controls a voice for screen readers. Once, after setScale().
void apply();

} // namespace palvant::theme
