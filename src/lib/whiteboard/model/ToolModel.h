#pragma once

#include "lib/records/ParamsReader.h"

namespace palvant::whiteboard {

// The tools of a board. The first six draw: their shapes have the same names.
struct ToolsNames {
    static inline const QString LINE = "line", PEN = "pen", MARKER = "marker", RECTANGLE = "rectangle",
                                ELLIPSE = "ellipse", TEXT = "text";
    static inline const QString CLEAR_TOOL = "clearLayer", SELECTION = "selectionT",
                                DELETE_SELECTED = "deleteSelected";
};

// What a tool draws with. Each shape holds its own, which travels with it.
class ToolModel final : public IConvertable {
public:
    static inline const QString DEFAULT_FONT = "_sans";

    // With the settings that a tool begins with.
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

    // Only the tool of a shape travels.
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;
};

// Names the kind of a record for readers of other makes; ours pass over it.
QString classTag(const char *pattern, const QString &type);

} // namespace palvant::whiteboard
