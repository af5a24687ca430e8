#pragma once

#include <QColor>
#include <QList>

#include <optional>

namespace palvant {

// A piece of a composed text: a run of words, a link, or a picture that stands in the line.
struct FlowElement {
    QString text;         // for a picture: the text that it replaces
    QString picture = {}; // the name of a picture in assets/
    QString address = {}; // where a link leads
    std::optional<QRgb> color = {};
    bool isBold = false;

    bool operator==(const FlowElement &) const = default;
};

using TextFlow = QList<FlowElement>;

} // namespace palvant
