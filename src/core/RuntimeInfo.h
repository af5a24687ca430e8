#pragma once

#include <QLocale>
#include <QVariantMap>

namespace palvant {

// What runs the program: a phone or tablet, unless the main program says otherwise.
struct RuntimeInfo {
    enum class Host { Page, Installed, Other };

    static inline const QString IOS = "iOS";
    static inline const QString ANDROID = "Android";
    static inline const QString QNX = "QNX";

    Host host = Host::Installed;
    QString system = QNX;
    QString applicationName = "palvant";
    // A mark of the system, a blank, and four numbers; the first two tell what the runtime can do.
    QString version = "PLV 11,4,0,0";
    QString manufacturer = "Palvant";
    bool isDebugger = false;
    QString language = QLocale::system().name();
    // Within a web page: what the page gave, and what it tells of its browser.
    QVariantMap startParameters{};
    QVariantMap browser{};
};

} // namespace palvant
