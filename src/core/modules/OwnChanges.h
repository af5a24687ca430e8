#pragma once

#include <QMap>
#include <QString>

#include <functional>
#include <utility>

namespace palvant {

// The participant's own changes that show already, but that the server hasn't answered yet. Each key stands
// for one thing that can be changed.
//
// The server sends each change to all participants, also to its author, and then answers the author. If the
// author or somebody else has changed the same thing meanwhile, it must not jump back and forth. So what the
// server says of it waits while an own change is unanswered. After the last answer, the newest of it is
// applied, since it can be the change of another participant.
class OwnChanges {
public:
    void sent(const QString &key) { ++m_changes[key].unanswered; }
    void answered(const QString &key) {
        Change &own = m_changes[key];
        const bool isLast = --own.unanswered == 0;
        if (const auto apply = isLast ? std::exchange(own.applyLater, {}) : nullptr)
            apply();
    }

    // Applies what the server says, now or later.
    void applyInTurn(const QString &key, const std::function<void()> &apply) {
        Change &own = m_changes[key];
        const bool isEarly = own.unanswered > 0;
        own.applyLater = isEarly ? apply : nullptr;
        if (!isEarly)
            apply();
    }
    // The server has sent everything anew, so nothing that waits is the newest any more.
    void dropWaiting() {
        for (Change &own : m_changes)
            own.applyLater = {};
    }

    void clear() { m_changes.clear(); }

private:
    struct Change {
        int unanswered = 0;
        std::function<void()> applyLater{};
    };
    QMap<QString, Change> m_changes;
};

} // namespace palvant
