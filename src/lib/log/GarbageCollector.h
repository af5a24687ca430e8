#pragma once

namespace palvant {

// Gives memory that is no longer used back to the system, and logs how much it was.
class GarbageCollector {
public:
    // Again and again, to the end of the program.
    static void start(int seconds = 300);
    static void forceGC();
};

} // namespace palvant
