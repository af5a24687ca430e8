#pragma once

#include "modules/share/companion/Bridge.h"

namespace palvant::share {

// Passes on what the companion says, as events on the bus.
class DrostelHandler final : public QObject {
    Q_OBJECT

public:
    // Opens the connection.
    DrostelHandler();

    static void send(const MessagePointer &message);

private:
    void handleMessage(const MessagePointer &message);
};

} // namespace palvant::share
