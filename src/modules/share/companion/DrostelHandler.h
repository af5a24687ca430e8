#pragma once

#include "modules/share/companion/Bridge.h"

namespace palvant::share {

// Tells the program what the companion says.
class DrostelHandler final : public QObject {
    Q_OBJECT

public:
    // Opens the line.
    DrostelHandler();

    static void send(const MessagePointer &message);

private:
    void handleMessage(const MessagePointer &message);
};

} // namespace palvant::share
