#pragma once

#include "platform/widgets/Theme.h"

namespace palvant {

// The colours of a button in each state, and its sizes.
struct ButtonLook {
    QColor up, down, selected, downAndSelected; // the last two are for toggle buttons
    QColor text, selectedText;
    theme::Size height, minimumWidth, padding, gap, radius;
};

// The look that belongs to a style name. All names stand in one table in Styles.cpp. A name that isn't there
// is logged, and gives the plain style.
struct Style {
    QString imageSource = {};   // the name of a picture in assets/
    QColor color = theme::text; // for the text or the picture
    theme::Text font = theme::Text::Body;
    const ButtonLook *button = nullptr;
    QColor fill = Qt::transparent; // the background of a container
    theme::Size radius = 0;
    theme::Size padding = 0;
};

const Style &styleOf(const QString &name);
QStringList styleNames();

} // namespace palvant
