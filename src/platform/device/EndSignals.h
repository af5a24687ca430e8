#pragma once

namespace palvant {

// From now on, the program ends in order when the system asks it to end, for example because the user logs
// out: as if its window were closed. If it is asked a second time, it ends at once.
void endInOrder();

} // namespace palvant
