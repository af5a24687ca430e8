#pragma once

#include <QString>

namespace palvant {

// What the program runs on, or pretends to run on.
struct RuntimeInfo {
    static inline const QString IOS = "iOS";
    static inline const QString ANDROID = "Android";
    static inline const QString QNX = "QNX";

    QString system = QNX;
    // A short name of the system, a space and four numbers. The first two numbers tell what the runtime can
    // do.
    QString version = "PLV 11,4,0,0";
    QString manufacturer = "Palvant";
    bool isDebugger = false;
};

} // namespace palvant
