#pragma once

#include "support/Wait.h"

#include <cstdio>
#include <random>

#include <signal.h>
#include <sys/time.h>
#include <unistd.h>

extern "C" {
int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void *, size_t),
                                              void (*freed)(const volatile void *));
void __sanitizer_set_death_callback(void (*callback)());
}

namespace palvant::test {

// Gives random bytes and damaged samples to a function that reads bytes from outside. The test fails if the
// function crashes, hangs, throws, or allocates far more than so many bytes can need. Then the seed and the
// bytes are printed; PALVANT_SEED=... repeats the run.
class Fuzz {
public:
    // How many bytes the function may allocate for one input, and how many more for each byte of the input.
    std::size_t allocatedAlways = 8 << 10;
    std::size_t allocatedPerByte = 256;

    explicit Fuzz(QList<QByteArray> samples) : m_samples(std::move(samples)) {
        static const int installed = __sanitizer_install_malloc_and_free_hooks(count, ignore);
        QVERIFY(installed);
        m_seed = qEnvironmentVariableIsSet("PALVANT_SEED") ? qEnvironmentVariable("PALVANT_SEED").toUInt()
                                                           : std::random_device()();
        m_random.seed(m_seed);
    }

    void run(int inputs, const std::function<void(const QByteArray &)> &read) {
        __sanitizer_set_death_callback(print);
        struct sigaction end = {}, before;
        end.sa_handler = [](int) {
            print();
            _exit(1);
        };
        sigaction(SIGPROF, &end, nullptr);
        sigaction(SIGABRT, &end, &before); // a failed assertion
        while (inputs-- > 0 && !QTest::currentTestFailed()) {
            m_input = below(4) == 0 ? randomBytes() : damagedSample();
            // A QByteArray has one more byte behind its end, which would hide a read beyond the end.
            const std::vector<char> exact(m_input.begin(), m_input.end());
            const auto bytes = QByteArray::fromRawData(exact.data(), exact.size());
            limit(20);
            m_allocated = 0;
            try {
                read(bytes);
            } catch (const std::exception &error) {
                print();
                QFAIL(error.what());
            }
            if (m_allocated > allocatedAlways + allocatedPerByte * m_input.size()) {
                print();
                QFAIL(qPrintable(QString("%1 bytes allocated").arg(m_allocated)));
            }
        }
        limit(0);
        sigaction(SIGABRT, &before, nullptr);
        __sanitizer_set_death_callback(nullptr);
    }

private:
    // Ends the program when it has computed for so many seconds, however busy the computer is.
    static void limit(int seconds) {
        const itimerval time{{}, {seconds, 0}};
        setitimer(ITIMER_PROF, &time, nullptr);
    }
    static void count(const volatile void *, std::size_t size) { m_allocated += size; }
    static void ignore(const volatile void *) {}
    static void print() {
        std::fprintf(stderr, "PALVANT_SEED=%u failed on these bytes:\n", m_seed);
        for (const char byte : std::as_const(m_input))
            std::fprintf(stderr, "%02x", quint8(byte));
        std::fprintf(stderr, "\n");
    }

    qsizetype below(qsizetype end) { return end > 0 ? m_random() % end : 0; }

    // Half of the bytes are low numbers, since these are often markers and counts.
    char byte() { return char(below(2) == 0 ? below(32) : below(256)); }

    QByteArray randomBytes() {
        QByteArray bytes(below(64), 0);
        for (char &each : bytes)
            each = byte();
        return bytes;
    }

    QByteArray damagedSample() {
        QByteArray bytes = m_samples.at(below(m_samples.size()));
        for (qsizetype damages = 1 + below(4); damages > 0; --damages) {
            const qsizetype at = below(bytes.size());
            switch (below(5)) {
            case 0:
                bytes.truncate(at);
                break;
            case 1:
                bytes.remove(at, 1 + below(4));
                break;
            case 2:
                bytes.insert(at, m_samples.at(below(m_samples.size())).right(1 + below(32)));
                break;
            default:
                if (!bytes.isEmpty())
                    bytes[at] = byte();
            }
        }
        return bytes;
    }

    const QList<QByteArray> m_samples;
    std::mt19937 m_random;

    // Static, since the sanitizers' hooks and the handler of the signal need them.
    static inline quint32 m_seed;
    static inline QByteArray m_input;
    static inline std::size_t m_allocated;
};

} // namespace palvant::test
