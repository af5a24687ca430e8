#pragma once

namespace palvant {

// From now on the end of the system's session, and whatever else asks the program to end, ends it as its own
// window does. Asked a second time, it ends at once.
void endInOrder();

} // namespace palvant
