#pragma once

#include "platform/widgets/Theme.h"

namespace palvant {

// How a button looks in each state, and its sizes. One painter draws them all.
struct ButtonLook {
    QColor up, down, selected, downAndSelected; // the last two for buttons that toggle
    QColor text, selectedText;
    theme::Size height, minimumWidth, padding, gap, radius;
};

// What a style name stands for: all the names are in one table in Styles.cpp. A name that is not there
// is reported and gives the plain style.
struct Style {
    QString imageSource = {};   // a picture of assets/
    QColor color = theme::text; // of the text or the picture
    theme::Text font = theme::Text::Body;
    const ButtonLook *button = nullptr;
    QColor fill = Qt::transparent; // of a container
    theme::Size radius = 0;
    theme::Size padding = 0;
};

const Style &styleOf(const QString &name);
QStringList styleNames();

} // namespace palvant
