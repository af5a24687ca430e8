#pragma once

#include "modules/record/RecorderEvent.h"

#include <QObject>

namespace palvant::recordplayback {

// Hands the notices for a recorder on to the program that has started this one: a line each, of the notice's
// type and its info.
class RecorderOutput final : public QObject {
    Q_OBJECT

public:
    explicit RecorderOutput(QObject *parent);

private:
    void write(const record::RecorderEvent &event);
};

} // namespace palvant::recordplayback
