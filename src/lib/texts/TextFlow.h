#pragma once

#include <QColor>
#include <QList>

#include <optional>

namespace palvant {

// A piece of a composed text: a run of words, a link, or a picture that stands in the line.
struct FlowElement {
    QString text;         // of a picture too: what it stands for
    QString picture = {}; // of assets/
    QString address = {}; // of a link
    std::optional<QRgb> color = {};
    bool isBold = false;

    bool operator==(const FlowElement &) const = default;
};

using TextFlow = QList<FlowElement>;

} // namespace palvant
