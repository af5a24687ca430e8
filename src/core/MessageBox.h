#pragma once

#include "lib/popups/AlertEX.h"

namespace palvant {

// AlertEX::show() for the box that this kind of client has.
AlertEX *openMessageBox(const QString &message, const QString &title = {}, bool modal = true,
                        const AlertEX::CloseHandler &closeHandler = {},
                        const std::optional<QStringList> &buttons = {});

} // namespace palvant
