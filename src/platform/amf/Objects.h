#pragma once

#include "platform/amf/Input.h"

#include <vector>

namespace palvant::amf {

// The objects read so far, which later values refer to by number. An object is there once it is whole: one
// that refers to itself is an error, as a value can't hold itself.
class Objects {
public:
    explicit Objects(Input &input) : input_(input) {}

    // Reads an object with the given function and keeps it under the next number.
    template<class Read>
    QVariant add(Read read) {
        const std::size_t number = entries_.size();
        entries_.emplace_back();
        const Input::Level level(input_);
        QVariant value = read();
        entries_[number] = {value, level.extent()};
        return value;
    }

    QVariant at(quint32 number) const {
        if (number >= entries_.size() || entries_[number].extent.height == 0)
            throw DecodeError("a reference to an object that isn't there yet");
        input_.repeat(entries_[number].extent);
        return entries_[number].value;
    }

private:
    struct Entry {
        QVariant value;
        Input::Extent extent;
    };

    Input &input_;
    std::vector<Entry> entries_;
};

} // namespace palvant::amf
