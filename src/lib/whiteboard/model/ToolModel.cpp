#include "lib/whiteboard/model/ToolModel.h"

#include <cmath>

namespace palvant::whiteboard {

namespace {

// On the wire, a colour is a floating-point number. Only its lowest 32 bits count.
QRgb toColor(double number) {
    return std::isfinite(number) ? QRgb(qint64(std::fmod(std::trunc(number), 0x1p32))) : 0;
}

// The tools that draw, each with its first colour.
const QHash<QString, QRgb> &colors() {
    static const QHash<QString, QRgb> colors{
        {ToolsNames::LINE, 0x00FF00},      {ToolsNames::PEN, 0xFF0000},     {ToolsNames::MARKER, 0xFF0000},
        {ToolsNames::RECTANGLE, 0xFF9900}, {ToolsNames::ELLIPSE, 0xFF00FF}, {ToolsNames::TEXT, 0x000000},
    };
    return colors;
}

} // namespace

ToolModel::ToolModel(const QString &type) : type(type), color(colors().value(type)) {
    if (type == ToolsNames::MARKER)
        alpha = 0.6;
}

bool ToolModel::draws(const QString &type) {
    return colors().contains(type);
}

void ToolModel::write(ParamsReader &out) const {
    out.writeString(classTag("tools.WhiteBoard%1ToolModel", type));
    out.writeString(type);
    if (type == ToolsNames::TEXT) {
        out.writeNumber(color);
        out.writeNumber(fontSize);
        out.writeString(font);
        out.writeString(text);
    } else {
        out.writeNumber(alpha);
        out.writeNumber(width);
        out.writeNumber(color);
    }
}

void ToolModel::read(ParamsReader &in) {
    in.readString();
    type = in.readString();
    if (!draws())
        throw ArgumentError("Unknown tool of a shape: " + type);
    if (type == ToolsNames::TEXT) {
        color = toColor(in.readNumber());
        fontSize = in.readNumber();
        font = in.readString();
        text = in.readString();
    } else {
        alpha = in.readNumber();
        width = in.readNumber();
        color = toColor(in.readNumber());
    }
}

QString classTag(const char *pattern, const QString &type) {
    return "org.zelvora.palvant.modules.share.model.whiteboard." +
           QString(pattern).arg(type.left(1).toUpper() + type.mid(1));
}

} // namespace palvant::whiteboard
