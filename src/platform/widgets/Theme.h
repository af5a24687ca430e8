#pragma once

#include <QColor>
#include <QFont>

// The look of the product. Views name a role from here, never a number. Sizes are design pixels, for dp().
namespace palvant::theme {

// What lies behind: the room itself, bars and panels on it, boxes and controls on those, a pressed one.
inline constexpr QColor background{0x0F, 0x12, 0x15};
inline constexpr QColor surface{0x18, 0x1C, 0x21};
inline constexpr QColor raised{0x25, 0x2B, 0x32};
inline constexpr QColor pressed{0x34, 0x3C, 0x46};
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

inline constexpr int touch = 86; // the height of whatever a finger should hit
inline constexpr int icon = 48;
inline constexpr int iconSmall = 40; // beside text

inline constexpr int gapSmall = 8;
inline constexpr int gap = 16;
inline constexpr int margin = 32;
inline constexpr int line = 2;

inline constexpr int radiusSmall = 12;
inline constexpr int radius = 20;
inline constexpr int radiusLarge = 28; // boxes over the view

// Milliseconds.
inline constexpr int quick = 120;
inline constexpr int slide = 220;

enum class Text { Caption, Body, Strong, Title, Headline };
QFont font(Text role = Text::Body);
// What a line of text needs. QFontMetrics rounds down as well, and the text would end in an ellipsis.
int widthOf(const QString &line, const QFont &font);

// Gives the program this look, and its controls a voice for screen readers. Once, after setScale().
void apply();

} // namespace palvant::theme
