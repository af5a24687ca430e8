#pragma once

namespace palvant {

// From now on, the program ends in order when the system asks it to end, for example because the user logs
// out: as if its window were closed. If it is asked a second time, it ends at once.
void endInOrder();

// Whether the system has asked the program to end. Then the program must not keep it waiting with questions.
bool mustEnd();

} // namespace palvant
