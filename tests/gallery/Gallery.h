#pragma once

#include "platform/widgets/Theme.h"

#include <QWidget>

#include <functional>
#include <map>

namespace palvant::gallery {

// The language and the window's size of a picture. The texts of the language are loaded already.
struct Scene {
    QString language; // "en", "ru"
    QSize size;       // the size of the window
};

using Make = std::function<QWidget *(const Scene &)>;

struct Picture {
    Make make;
    theme::Density density;
};

inline std::map<QString, Picture> &pictures() {
    static std::map<QString, Picture> all;
    return all;
}

struct Registration {
    Registration(const char *name, Make make, theme::Density density) {
        pictures()[name] = {std::move(make), density};
    }
};

} // namespace palvant::gallery

// One picture of the gallery. The body makes the widget to show and returns it.
//
//     PICTURE(loginWithoutCode) { return new LoginView; }
//
// The body can use the variable `scene`. Draw one picture for each state of a view that is worth a look.
#define PICTURE(name) PALVANT_PICTURE(name, Finger)

// The same for a view of the desktop client.
#define DESKTOP_PICTURE(name) PALVANT_PICTURE(name, Mouse)

#define PALVANT_PICTURE(name, density)                                                                       \
    static QWidget *name(const palvant::gallery::Scene &scene);                                              \
    static const palvant::gallery::Registration registrationOf_##name(#name, name,                           \
                                                                      palvant::theme::Density::density);     \
    static QWidget *name([[maybe_unused]] const palvant::gallery::Scene &scene)
