#include "lib/log/GarbageCollector.h"

#include "lib/log/LogUtil.h"

#include <QCoreApplication>
#include <QFile>
#include <QTimer>

#ifdef __GLIBC__
#include <malloc.h>
#include <unistd.h>
#endif

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.utils.GarbageCollector");

#ifdef __GLIBC__
double totalKilobytes() {
    QFile pages("/proc/self/statm");
    return pages.open(QFile::ReadOnly)
               ? pages.readAll().split(' ').value(1).toDouble() * double(sysconf(_SC_PAGESIZE)) / 1024
               : 0;
}
void collect() {
    malloc_trim(0);
}
void limitHeaps() {
    mallopt(M_ARENA_MAX, 2);
    // Without these two values, glibc raises both limits each time a larger block is freed.
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    mallopt(M_TRIM_THRESHOLD, 1024 * 1024);
}
#else
double totalKilobytes() {
    return 0;
}
void collect() {}
void limitHeaps() {}
#endif

} // namespace

void GarbageCollector::prepare() {
    limitHeaps();
}

void GarbageCollector::start(int seconds) {
    auto *timer = new QTimer(QCoreApplication::instance());
    timer->callOnTimeout(forceGC);
    timer->start(seconds * 1000);
}

void GarbageCollector::forceGC() {
    const double before = totalKilobytes();
    collect();
    log.info("System total memory before GC: {0} kb, cleaned after GC: {1} kb", before,
             before - totalKilobytes());
}

} // namespace palvant
