#include "platform/widgets/CommitPass.h"

namespace palvant {

// Views that go on marking each other share one event this often; then the screen gets its turn.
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
        commit->depth = depthOf(commit->view);
        marked.append(commit);
        schedule();
    }

    void forget(CommitPass *commit) {
        marked.removeOne(commit);
        applying.removeOne(commit);
    }

    void created(QWidget *view, std::function<void()> complete) {
        creations.append({view, std::move(complete), 0});
        schedule();
    }

    void validate() {
        for (int passes = 0; passes < passesPerEvent; ++passes) {
            if (!pass())
                return;
        }
        if (!marked.isEmpty())
            QTimer::singleShot(frame, this, &Passes::schedule);
    }

private:
    struct Creation {
        QPointer<QWidget> view;
        std::function<void()> complete;
        int depth;
    };

    void schedule() {
        if (!std::exchange(scheduled, true))
            QMetaObject::invokeMethod(this, &Passes::run, Qt::QueuedConnection);
    }

    void run() {
        scheduled = false;
        // Views made by what runs now are complete one event later.
        QList<Creation> complete = std::exchange(creations, {});
        validate();
        for (Creation &creation : complete)
            creation.depth = creation.view ? depthOf(creation.view) : 0;
        std::ranges::stable_sort(complete, std::greater(), &Creation::depth);
        for (const Creation &creation : complete) {
            if (creation.view)
                creation.complete();
        }
        validate();
    }

    bool pass() {
        // Whoever marked a view may have moved it since.
        for (CommitPass *commit : marked)
            commit->depth = depthOf(commit->view);
        const quint64 number = ++passes;
        int depth = 0;
        bool any = false;
        while (CommitPass *next = nextFrom(depth, number)) {
            any = true;
            depth = next->depth;
            next->lastPass = number;
            next->marked = false;
            marked.removeOne(next);
            applying.append(next);
            const auto apply = next->apply; // it may destroy its view
            apply();
            applying.removeOne(next);
        }
        return any;
    }

    CommitPass *nextFrom(int depth, quint64 pass) const {
        CommitPass *next = nullptr;
        for (CommitPass *commit : marked) {
            const bool waits =
                commit->depth >= depth && commit->lastPass != pass && !applying.contains(commit);
            if (waits && (!next || commit->depth < next->depth))
                next = commit;
        }
        return next;
    }

    QList<CommitPass *> marked;
    QList<CommitPass *> applying;
    QList<Creation> creations;
    bool scheduled = false;
    quint64 passes = 0;
};

CommitPass::CommitPass(QWidget *view, std::function<void()> apply) : view(view), apply(std::move(apply)) {}

CommitPass::~CommitPass() {
    Passes::all().forget(this);
}

void CommitPass::mark() {
    if (!std::exchange(marked, true))
        Passes::all().mark(this);
}

void CommitPass::validateNow() {
    Passes::all().validate();
}

void whenCreated(QWidget *view, std::function<void()> complete) {
    Passes::all().created(view, std::move(complete));
}

} // namespace palvant
