#pragma once

#include "platform/amf/Input.h"

#include <vector>

namespace palvant::amf {

// The objects that were read so far. Later values can refer to them by number, but only once an object is
// complete: an object that contains a reference to itself is an error, since our values can't hold that.
class Objects {
public:
    explicit Objects(Input &input) : m_input(input) {}

    // Reads an object with the given function and keeps it under the next number.
    template<class Read>
    QVariant add(Read read) {
        const std::size_t number = m_entries.size();
        m_entries.emplace_back();
        const Input::Level level(m_input);
        QVariant value = read();
        m_entries[number] = {value, level.extent()};
        return value;
    }

    QVariant at(quint32 number) const {
        if (number >= m_entries.size() || m_entries[number].extent.height == 0)
            throw DecodeError("a reference to an object that isn't there yet");
        m_input.repeat(m_entries[number].extent);
        return m_entries[number].value;
    }

private:
    struct Entry {
        QVariant value;
        Input::Extent extent;
    };

    Input &m_input;
    std::vector<Entry> m_entries;
};

} // namespace palvant::amf
