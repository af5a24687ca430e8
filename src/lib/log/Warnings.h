#pragma once

#include <QtGlobal>

namespace palvant {

// While this object exists, the warnings of Qt and of the classes in platform/ go into the log, from any
// thread. There can be only one such object at a time.
class Warnings {
public:
    Warnings();
    ~Warnings();
    Q_DISABLE_COPY_MOVE(Warnings)
};

} // namespace palvant
