#pragma once

#include "platform/widgets/Theme.h"

#include <QWidget>

#include <functional>
#include <map>

namespace palvant::gallery {

// What a picture is made for. The locale's texts are loaded by then.
struct Scene {
    QString language; // "en", "ru"
    QSize size;       // of the window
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

// One picture of the gallery: the body makes the widget to show and returns it.
//
//     PICTURE(loginWithoutCode) { return new LoginView; }
//
// It may read the scene. Each state of a view that is worth a look is a picture of its own.
#define PICTURE(name) PALVANT_PICTURE(name, Finger)

// The same for the desktop.
#define DESKTOP_PICTURE(name) PALVANT_PICTURE(name, Mouse)

#define PALVANT_PICTURE(name, density)                                                                       \
    static QWidget *name(const palvant::gallery::Scene &scene);                                              \
    static const palvant::gallery::Registration registrationOf_##name(#name, name,                           \
                                                                      palvant::theme::Density::density);     \
    static QWidget *name([[maybe_unused]] const palvant::gallery::Scene &scene)
