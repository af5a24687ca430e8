#pragma once

#include "lib/texts/TextFlow.h"

namespace palvant {

class SmileyParser {
public:
    // The text with a picture for each emoticon's code. Runs of text and codes take turns, from a run to a
    // run, which may be empty.
    static TextFlow getSmileysArray(const QString &text);
};

} // namespace palvant
