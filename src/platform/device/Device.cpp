#include "platform/device/Device.h"

namespace palvant {

static Device *current = nullptr;

Device::Device() : m_before(std::exchange(current, this)) {}

Device::~Device() {
    current = m_before;
}

Device &Device::instance() {
    Q_ASSERT(current);
    return *current;
}

} // namespace palvant
