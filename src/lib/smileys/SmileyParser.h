#pragma once

#include "lib/texts/TextFlow.h"

namespace palvant {

class SmileyParser {
public:
    // The text with a picture in place of each emoticon's code. The result begins and ends with a run of
    // text, and between two pictures stands one, too; each of them may be empty.
    static TextFlow getSmileysArray(const QString &text);
};

} // namespace palvant
