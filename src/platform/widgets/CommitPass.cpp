#include "platform/widgets/CommitPass.h"

namespace palvant {

// Views may go on marking each other. After so many passes in one event, the screen is drawn first.
static constexpr int passesPerEvent = 10;
static constexpr int frame = 16;

static int depthOf(const QWidget *view) {
    int depth = 0;
    while ((view = view->parentWidget()))
        ++depth;
    return depth;
}

class Passes : public QObject {
public:
    static Passes &all() {
        static Passes passes;
        return passes;
    }

    void mark(CommitPass *commit) {
        commit->m_depth = depthOf(commit->m_view);
        m_marked.append(commit);
        schedule();
    }

    void forget(CommitPass *commit) {
        m_marked.removeOne(commit);
        m_applying.removeOne(commit);
    }

    void created(QWidget *view, std::function<void()> complete) {
        m_creations.append({view, std::move(complete), 0});
        schedule();
    }

    void validate() {
        for (int rounds = 0; rounds < passesPerEvent; ++rounds) {
            if (!pass())
                return;
        }
        if (!m_marked.isEmpty())
            QTimer::singleShot(frame, this, &Passes::schedule);
    }

private:
    struct Creation {
        QPointer<QWidget> view;
        std::function<void()> complete;
        int depth;
    };

    void schedule() {
        if (!std::exchange(m_scheduled, true))
            QMetaObject::invokeMethod(this, &Passes::run, Qt::QueuedConnection);
    }

    void run() {
        m_scheduled = false;
        // If a view throws, the others are applied in an event of their own.
        auto others = qScopeGuard([this] { schedule(); });
        // Views that are made from here on are complete one event later.
        m_complete += std::exchange(m_creations, {});
        validate();
        for (Creation &creation : m_complete)
            creation.depth = creation.view ? depthOf(creation.view) : 0;
        std::ranges::stable_sort(m_complete, std::greater(), &Creation::depth);
        while (!m_complete.isEmpty()) {
            const Creation creation = m_complete.takeFirst();
            if (creation.view)
                creation.complete();
        }
        validate();
        others.dismiss();
    }

    bool pass() {
        // A view may have another parent now than when it was marked.
        for (CommitPass *commit : m_marked)
            commit->m_depth = depthOf(commit->m_view);
        const quint64 number = ++m_passes;
        int depth = 0;
        bool any = false;
        while (CommitPass *next = nextFrom(depth, number)) {
            any = true;
            depth = next->m_depth;
            next->m_lastPass = number;
            next->m_marked = false;
            m_marked.removeOne(next);
            m_applying.append(next);
            const auto done = qScopeGuard([&] { m_applying.removeOne(next); });
            const auto apply = next->m_apply; // a copy, since the function may delete its view
            apply();
        }
        return any;
    }

    CommitPass *nextFrom(int depth, quint64 pass) const {
        CommitPass *next = nullptr;
        for (CommitPass *commit : m_marked) {
            const bool waits =
                commit->m_depth >= depth && commit->m_lastPass != pass && !m_applying.contains(commit);
            if (waits && (!next || commit->m_depth < next->m_depth))
                next = commit;
        }
        return next;
    }

    QList<CommitPass *> m_marked;
    QList<CommitPass *> m_applying;
    QList<Creation> m_creations;
    QList<Creation> m_complete;
    bool m_scheduled = false;
    quint64 m_passes = 0;
};

CommitPass::CommitPass(QWidget *view, std::function<void()> apply)
    : m_view(view), m_apply(std::move(apply)) {}

CommitPass::~CommitPass() {
    Passes::all().forget(this);
}

void CommitPass::mark() {
    if (!std::exchange(m_marked, true))
        Passes::all().mark(this);
}

void CommitPass::validateNow() {
    Passes::all().validate();
}

void whenCreated(QWidget *view, std::function<void()> complete) {
    Passes::all().created(view, std::move(complete));
}

} // namespace palvant
