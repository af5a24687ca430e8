#include "platform/widgets/Styles.h"

namespace palvant {

using namespace theme;

static constexpr QColor none{0, 0, 0, 0};
static constexpr QColor note{0x3B, 0x34, 0x1B}; // the background of a hint that people easily miss

// For the next step.
static constexpr ButtonLook green{.up = accent,
                                  .down = accentPressed,
                                  .selected = accent,
                                  .downAndSelected = accent,
                                  .text = textOnAccent,
                                  .selectedText = textOnAccent,
                                  .height = touch,
                                  .minimumWidth = {64, 56},
                                  .padding = {32, 24},
                                  .gap = 12,
                                  .radius = radius};

// For any other step.
static constexpr ButtonLook grey{.up = raised,
                                 .down = pressed,
                                 .selected = raised,
                                 .downAndSelected = raised,
                                 .text = text,
                                 .selectedText = text,
                                 .height = touch,
                                 .minimumWidth = {64, 56},
                                 .padding = {32, 24},
                                 .gap = 12,
                                 .radius = radius};

// For the participant's own devices: the button is lit while the device is on.
static constexpr ButtonLook blue{.up = raised,
                                 .down = pressed,
                                 .selected = accent,
                                 .downAndSelected = accentPressed,
                                 .text = text,
                                 .selectedText = textOnAccent,
                                 .height = touch,
                                 .minimumWidth = touch,
                                 .padding = {20, 12},
                                 .gap = 10,
                                 .radius = radius};

// For one of several choices in a row.
static constexpr ButtonLook roundedGrey{.up = raised,
                                        .down = pressed,
                                        .selected = textMuted,
                                        .downAndSelected = text,
                                        .text = text,
                                        .selectedText = background,
                                        .height = {64, 48},
                                        .minimumWidth = {64, 48},
                                        .padding = {24, 16},
                                        .gap = 8,
                                        .radius = 32};

// For buttons in a bar: their surface is seen only while they are pressed.
static constexpr ButtonLook borderless{.up = none,
                                       .down = pressed,
                                       .selected = none,
                                       .downAndSelected = none,
                                       .text = text,
                                       .selectedText = text,
                                       .height = touch,
                                       .minimumWidth = {64, 56},
                                       .padding = {20, 12},
                                       .gap = 12,
                                       .radius = radius};

// For buttons that show or hide a part of the view.
static constexpr ButtonLook quiet{.up = none,
                                  .down = pressed,
                                  .selected = raised,
                                  .downAndSelected = pressed,
                                  .text = textMuted,
                                  .selectedText = text,
                                  .height = touch,
                                  .minimumWidth = touch,
                                  .padding = {20, 12},
                                  .gap = 12,
                                  .radius = radius};

// For buttons of the desktop client that show only a picture. Their text is in the tip.
static constexpr ButtonLook iconLook{.up = none,
                                     .down = pressed,
                                     .selected = raised,
                                     .downAndSelected = pressed,
                                     .text = text,
                                     .selectedText = accent,
                                     .height = touch,
                                     .minimumWidth = touch,
                                     .padding = 4,
                                     .gap = 8,
                                     .radius = radius};

static constexpr ButtonLook recordLook = [] {
    ButtonLook look = iconLook;
    look.selectedText = danger;
    return look;
}();

static constexpr ButtonLook windowLook{.up = none,
                                       .down = pressed,
                                       .selected = none,
                                       .downAndSelected = none,
                                       .text = textMuted,
                                       .selectedText = text,
                                       .height = 44,
                                       .minimumWidth = 48,
                                       .padding = 4,
                                       .gap = 4,
                                       .radius = radiusSmall};

// For the arrows at both ends of a row that is longer than its place. An arrow is lit if there is something
// new in its direction.
static constexpr ButtonLook arrowLook{.up = surface,
                                      .down = pressed,
                                      .selected = surface,
                                      .downAndSelected = pressed,
                                      .text = textMuted,
                                      .selectedText = textMuted,
                                      .height = touch,
                                      .minimumWidth = 40,
                                      .padding = 4,
                                      .gap = 4,
                                      .radius = 0};
static constexpr ButtonLook litArrowLook = [] {
    ButtonLook look = arrowLook;
    look.text = look.selectedText = accent;
    return look;
}();

static constexpr ButtonLook smileyLook{.up = none,
                                       .down = pressed,
                                       .selected = none,
                                       .downAndSelected = none,
                                       .text = text,
                                       .selectedText = text,
                                       .height = {86, 64},
                                       .minimumWidth = {86, 64},
                                       .padding = 4,
                                       .gap = 4,
                                       .radius = radius};

static constexpr ButtonLook smallLook{.up = none,
                                      .down = pressed,
                                      .selected = none,
                                      .downAndSelected = none,
                                      .text = textMuted,
                                      .selectedText = text,
                                      .height = 36,
                                      .minimumWidth = 36,
                                      .padding = 2,
                                      .gap = 4,
                                      .radius = radiusSmall};

// For the tabs of a bar. The bar itself marks the chosen tab.
static constexpr ButtonLook tab{.up = none,
                                .down = pressed,
                                .selected = none,
                                .downAndSelected = none,
                                .text = textMuted,
                                .selectedText = text,
                                .height = touch,
                                .minimumWidth = touch,
                                .padding = 16,
                                .gap = 12,
                                .radius = 0};

static const QHash<QString, Style> &table() {
    static const QHash<QString, Style> styles{
        {"greenButton", {.font = Text::Strong, .button = &green}},
        {"greyButton", {.font = Text::Strong, .button = &grey}},
        {"blueButton", {.font = Text::Strong, .button = &blue}},
        {"roundedGreyButton", {.button = &roundedGrey}},
        {"borderlessButton", {.font = Text::Strong, .button = &borderless}},
        {"quietButton", {.font = Text::Strong, .button = &quiet}},

        {"iconButton", {.button = &iconLook}},
        {"recordButton", {.button = &recordLook}},
        {"arrowButton", {.button = &arrowLook}},
        {"litArrowButton", {.button = &litArrowLook}},
        {"smallButton", {.button = &smallLook}},
        {"windowButton", {.button = &windowLook}},
        {"smileyButton", {.button = &smileyLook}},
        {"tabButton", {.font = Text::Strong, .button = &tab}},

        {"headline", {.font = Text::Headline}},
        {"title", {.font = Text::Title}},
        {"strong", {.font = Text::Strong}},
        {"muted", {.color = textMuted}},
        {"caption", {.color = textMuted, .font = Text::Caption}},
        {"errorTip", {.color = danger, .font = Text::Caption}},
        {"requiredMarker", {.color = accent, .font = Text::Strong}},
        {"userLabelGray", {.color = textMuted, .font = Text::Caption}},

        {"mic_onIco", {.imageSource = "mic", .color = accent}},
        {"mic_offIco", {.imageSource = "mic_off", .color = textMuted}},
        {"sound_offIco", {.imageSource = "volume_off", .color = danger}},
        {"cam_onIco", {.imageSource = "cam", .color = accent}},
        {"cam_offIco", {.imageSource = "cam_off", .color = textMuted}},
        {"desk_onIco", {.imageSource = "desk", .color = accent}},
        {"desk_offIco", {.imageSource = "desk_off", .color = textMuted}},
        {"handIco", {.imageSource = "hand", .color = accent}},
        {"agreeIco", {.imageSource = "agree"}},
        {"disagreeIco", {.imageSource = "disagree"}},
        {"sadIco", {.imageSource = "sad"}},
        {"defaultAvatar", {.imageSource = "default_avatar", .color = textMuted}},
        {"cursorShareAreaIco", {.imageSource = "cursor"}},
        {"busyIco", {.imageSource = "refresh", .color = accent}},
        {"logo", {.imageSource = "logo"}},
        {"soundOnly", {.imageSource = "volume", .color = textMuted}},

        {"bar", {.fill = surface}},
        {"tip", {.fill = raised, .radius = radiusSmall}},
        {"standartGroup", {.fill = raised, .radius = radiusSmall, .padding = gap}},
        {"camMicGroup", {.fill = raised, .radius = radiusSmall, .padding = gap}},
        {"greenGroup", {.fill = accentSurface, .radius = radiusSmall, .padding = gap}},
        {"yellowGroup", {.fill = note, .radius = radiusSmall, .padding = gap}},
        {"personalDataHeader", {.color = textMuted, .font = Text::Strong, .padding = gap}},
    };
    return styles;
}

const Style &styleOf(const QString &name) {
    static const Style plain;
    const auto found = table().constFind(name);
    if (found != table().cend())
        return *found;
    if (!name.isEmpty())
        qCWarning(log, "no style %s", qPrintable(name));
    return plain;
}

QStringList styleNames() {
    QStringList names = table().keys();
    names.sort();
    return names;
}

} // namespace palvant
