#pragma once

namespace palvant {

namespace rtmp {
class Connection;
}

// Functions that answer questions of other parts of the program. Each module adds its own functions here, in
// its own folder.
namespace ModelsFacade {

rtmp::Connection *getNetConnection();

} // namespace ModelsFacade

} // namespace palvant
