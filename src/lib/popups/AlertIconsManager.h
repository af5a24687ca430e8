#pragma once

#include <QColor>
#include <QPainterPath>

namespace palvant {

// The icons of message boxes: an outline and its two colours for each type. An unknown type has an empty
// outline.
class AlertIconsManager {
public:
    static inline const QString INFO_TYPE = "infoType";
    static inline const QString QUESTION_TYPE = "questionType";
    static inline const QString DONE_TYPE = "doneType";
    static inline const QString WARNING_TYPE = "warningType";
    static inline const QString ERROR_TYPE = "errorType";

    static QRgb getTopIconColor(const QString &kind);
    static QRgb getBottomIconColor(const QString &kind);
    static QPainterPath getIconData(const QString &kind);
};

} // namespace palvant
