#pragma once

#include <QtGlobal>

namespace palvant {

// Takes into the log what Qt and the platform's classes warn of, on whatever thread. One at a time.
class Warnings {
public:
    Warnings();
    ~Warnings();
    Q_DISABLE_COPY_MOVE(Warnings)
};

} // namespace palvant
