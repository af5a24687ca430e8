#pragma once

#include <stdexcept>

namespace palvant::rtmp {

// The other end breaks the rules in a way after which the connection makes no sense.
class ProtocolError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace palvant::rtmp
