#pragma once

#include <stdexcept>

namespace palvant::rtmp {

// The other end has broken the rules of the protocol, and the connection can't go on.
class ProtocolError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace palvant::rtmp
