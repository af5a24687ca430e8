#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::whiteboard {

// The tools of a board. The first six draw, and the shapes that they draw have the same names.
struct ToolsNames {
    static inline const QString LINE = "line", PEN = "pen", MARKER = "marker", RECTANGLE = "rectangle",
                                ELLIPSE = "ellipse", TEXT = "text";
    static inline const QString CLEAR_TOOL = "clearLayer", SELECTION = "selectionT",
                                DELETE_SELECTED = "deleteSelected";
};

// A tool with its settings. Each shape has a copy of the tool that drew it.
class ToolModel final : public IConvertable {
public:
    static inline const QString DEFAULT_FONT = "_sans";

    // Has the settings with which such a tool starts.
    explicit ToolModel(const QString &type = {});

    QString type;
    QRgb color; // only the low 24 bits are painted
    double width = 10;
    double alpha = 1;
    double fontSize = 14;
    QString font = DEFAULT_FONT;
    QString text;

    bool draws() const { return draws(type); }
    static bool draws(const QString &type);

    // Only the tool of a shape is sent, as a part of the shape.
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
};

// The class name that stands before a shape and before its tool on the wire. This program writes it, but
// ignores it when it reads.
QString classTag(const char *pattern, const QString &type);

} // namespace palvant::whiteboard
