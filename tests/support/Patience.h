#pragma once

namespace palvant::test {

// How long tests wait for what has to happen, in milliseconds. When others use the computer, too, everything
// may take many times as long as usual.
inline int patience = 60'000;

// Call this after a wait in vain. The suite has failed then, so its other tests wait more briefly.
inline void losePatience() {
    patience = 5000;
}

} // namespace palvant::test
