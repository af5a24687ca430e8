#pragma once

#include "Program.h"
#include "modules/recordplayback/RecordPlaybackFacade.h"

namespace palvant::test {

// The desktop client with the replay of a recording from a file.
struct Replay {
    explicit Replay(const QString &file, PlayerType::Type type = PlayerType::OFFLINE_REPLAY)
        : program(file, type) {
        QVERIFY(program.waitForRoom());
        QTRY_VERIFY(model.controlEnabled);
    }

    void seek(double time) {
        PVAPI::playSinceTime(time);
        QTRY_VERIFY(!program.modules.recordPlayback.controller()->isSought());
    }

    Program program;
    recordplayback::RecordPlaybackModel &model = *program.modules.recordPlayback.model();
};

} // namespace palvant::test
