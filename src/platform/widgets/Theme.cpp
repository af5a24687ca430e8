#include "platform/widgets/Theme.h"

#include "platform/widgets/HeardControls.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/ThemeStyle.h"

#include <QApplication>

namespace palvant::theme {

Q_LOGGING_CATEGORY(log, "palvant.theme")

static QString family() {
    static const QString found = [] {
        const QString inter = "Inter";
        const bool speaksRussian = QFontDatabase::writingSystems(inter).contains(QFontDatabase::Cyrillic);
        return speaksRussian ? inter : QFontDatabase::systemFont(QFontDatabase::GeneralFont).family();
    }();
    return found;
}

static Density current = Density::Finger;

Density density() {
    return current;
}

void setDensity(Density density) {
    current = density;
    if (qApp)
        QApplication::setFont(font());
}

QFont font(Text role) {
    struct Kind {
        Size size;
        QFont::Weight weight;
    };
    static constexpr Kind kinds[] = {
        {{25, 24}, QFont::Normal},   {{30, 26}, QFont::Normal},   {{30, 26}, QFont::DemiBold},
        {{36, 30}, QFont::DemiBold}, {{52, 40}, QFont::DemiBold},
    };
    const Kind &kind = kinds[int(role)];
    QFont font(family());
    font.setPixelSize(dp(kind.size));
    font.setWeight(kind.weight);
    font.setHintingPreference(QFont::PreferNoHinting);
    return font;
}

int widthOf(const QString &line, const QFont &font) {
    return int(std::ceil(QFontMetricsF(font).horizontalAdvance(line)));
}

static QPalette palette() {
    QPalette palette;
    const auto set = [&](QPalette::ColorRole role, const QColor &color) { palette.setColor(role, color); };
    set(QPalette::Window, background);
    set(QPalette::WindowText, text);
    set(QPalette::Base, surface);
    set(QPalette::AlternateBase, surface);
    set(QPalette::Text, text);
    set(QPalette::PlaceholderText, textMuted);
    set(QPalette::Button, raised);
    set(QPalette::ButtonText, text);
    set(QPalette::BrightText, danger);
    set(QPalette::Light, pressed);
    set(QPalette::Midlight, pressed);
    set(QPalette::Mid, divider);
    set(QPalette::Dark, background);
    set(QPalette::Shadow, background);
    set(QPalette::Highlight, accent);
    set(QPalette::HighlightedText, textOnAccent);
    set(QPalette::Link, accent);
    set(QPalette::LinkVisited, accent);
    set(QPalette::ToolTipBase, raised);
    set(QPalette::ToolTipText, text);
    for (auto role :
         {QPalette::WindowText, QPalette::Text, QPalette::ButtonText, QPalette::PlaceholderText}) {
        QColor faded = palette.color(role);
        faded.setAlphaF(disabledOpacity);
        palette.setColor(QPalette::Disabled, role, faded);
    }
    return palette;
}

void apply() {
    QApplication::setStyle(new ThemeStyle);
    QApplication::setPalette(palette());
#if QT_VERSION >= QT_VERSION_CHECK(6, 8, 0)
    // On GNOME with Wayland, Qt draws the window's frame itself. By default, this frame is white, unless the
    // whole desktop is dark. "bradient" is a frame in the colours of our palette.
    if (!qEnvironmentVariableIsSet("QT_WAYLAND_DECORATION"))
        qputenv("QT_WAYLAND_DECORATION", "bradient");
#endif
    // Qt's file dialogs take their pictures from the desktop's icon theme. Many of these are made for a light
    // background and can't be seen on ours. Without a theme, Qt shows its own.
    QIcon::setThemeName("none");
    QIcon::setFallbackThemeName("none");
    QApplication::setFont(font());
    hearControls();
    QApplication::setWindowIcon(picture("application", text, {192, 192}, 1));
}

} // namespace palvant::theme
