#pragma once

#include <QSocketNotifier>

#include <atomic>
#include <functional>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>

#include <sys/eventfd.h>
#include <unistd.h>

namespace palvant::media {

// Does work that may never end, such as a call to a faulty device, in a thread that nobody waits for. The
// thread may outlive this object and Qt's application. So the work keeps copies of all that it needs, and
// reports through a mailbox in place of a signal.
template<class Report>
class Errand {
public:
    class Mailbox {
    public:
        ~Mailbox() { close(m_bell); }

        // False when the errand was deleted. The work should end then.
        bool isRead() const { return m_isRead; }

        // Replaces a report that hasn't been read yet.
        void send(Report report) {
            const std::lock_guard lock(m_mutex);
            m_report = std::move(report);
            eventfd_write(m_bell, 1);
        }

    private:
        friend Errand;

        std::optional<Report> take() {
            const std::lock_guard lock(m_mutex);
            eventfd_t rings = 0;
            eventfd_read(m_bell, &rings);
            return std::exchange(m_report, {});
        }

        const int m_bell = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
        std::atomic<bool> m_isRead = true;
        std::mutex m_mutex;
        std::optional<Report> m_report;
    };

    // `receive` is called in the thread that makes this object, and must not delete it.
    Errand(std::function<void(Mailbox &)> work, std::function<void(const Report &)> receive) {
        QObject::connect(&m_listener, &QSocketNotifier::activated, &m_listener, [this, receive] {
            if (const std::optional<Report> report = m_mailbox->take())
                receive(*report);
        });
        std::thread([work, mailbox = m_mailbox] { work(*mailbox); }).detach();
    }
    ~Errand() { m_mailbox->m_isRead = false; }

private:
    const std::shared_ptr<Mailbox> m_mailbox = std::make_shared<Mailbox>();
    QSocketNotifier m_listener{m_mailbox->m_bell, QSocketNotifier::Read};
};

} // namespace palvant::media
