#pragma once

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

inline std::map<QString, Make> &pictures() {
    static std::map<QString, Make> all;
    return all;
}

struct Registration {
    Registration(const char *name, Make make) { pictures()[name] = std::move(make); }
};

} // namespace palvant::gallery

// One picture of the gallery: the body makes the widget to show and returns it.
//
//     PICTURE(loginWithoutCode) { return new LoginView; }
//
// It may read the scene. Each state of a view that is worth a look is a picture of its own.
#define PICTURE(name)                                                                                        \
    static QWidget *name(const palvant::gallery::Scene &scene);                                              \
    static const palvant::gallery::Registration registrationOf_##name(#name, name);                          \
    static QWidget *name([[maybe_unused]] const palvant::gallery::Scene &scene)
