#pragma once

namespace palvant {

namespace rtmp {
class Connection;
}

// What the program's parts ask each other for. Each module adds its own group, in its own folder.
namespace ModelsFacade {

rtmp::Connection *getNetConnection();

} // namespace ModelsFacade

} // namespace palvant
