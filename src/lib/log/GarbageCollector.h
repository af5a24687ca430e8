#pragma once

namespace palvant {

// Gives memory that is no longer used back to the system, and logs how much it was.
class GarbageCollector {
public:
    // Call this before the first thread starts. Otherwise each thread that reads pictures, sounds and
    // documents would keep the memory that it has freed, and the program would grow for hours.
    static void prepare();
    // From now on, calls forceGC() at this interval until the program ends.
    static void start(int seconds = 300);
    static void forceGC();
};

} // namespace palvant
