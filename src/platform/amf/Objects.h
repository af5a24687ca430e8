#pragma once

#include "platform/amf/Input.h"

#include <vector>

namespace palvant::amf {

// The objects read so far, which later values refer to by number. An object is there once it is whole: one
// that refers to itself is an error, as a value can't hold itself.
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
