#pragma once

namespace palvant {

// Gives memory that is no longer used back to the system, and logs how much it was.
class GarbageCollector {
public:
    // Before the first thread: what the threads of pictures, sounds and documents free must not stay with each
    // of them, or the program grows for hours though it holds no more than at first.
    static void prepare();
    // Again and again, to the end of the program.
    static void start(int seconds = 300);
    static void forceGC();
};

} // namespace palvant
