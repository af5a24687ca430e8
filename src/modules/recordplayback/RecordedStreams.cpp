#include "modules/recordplayback/RecordedStreams.h"

#include "core/Const.h"
#include "core/streams/NetStreamEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/log/LogUtil.h"
#include "modules/record/RecorderEvent.h"
#include "modules/share/ShareModule.h"
#include "modules/share/model/VideoShareArea.h"

#include <QDir>

namespace palvant::recordplayback {

using record::RecorderEvent;

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.recordplayback.RecordedStreams");

static constexpr double kTolerance = 40; // a film seeks only if it is farther than this from its place

RecordedStreams::RecordedStreams(std::function<double()> now) : m_now(std::move(now)) {
    StaticDispatcher &bus = StaticDispatcher::instance();
    bus.subscribe(NetStreamEvent::WANTED, this, &RecordedStreams::wanted);
    bus.subscribe(NetStreamEvent::PLAYING_CHANGED, this, &RecordedStreams::playingChanged);
}

void RecordedStreams::clear() {
    for (const QString &name : m_streams.keys())
        close(name);
}

QString RecordedStreams::pathOf(const QString &fileName) const {
    const QString inside = QFileInfo(folder).canonicalFilePath() + '/';
    const QFileInfo file(QFileInfo(inside + fileName).canonicalFilePath());
    return file.isFile() && file.filePath().startsWith(inside) ? file.filePath() : QString();
}

// --- The recorded calls

void RecordedStreams::create(const QString &name, const QString &fileName, double startTime) {
    close(name);
    log.info("Trying to start stream from file {0}. File exists={1}", fileName, !pathOf(fileName).isEmpty());
    m_streams[name] = {.fileName = fileName, .startTime = startTime};
    for (NetStreamExtended *view : viewsOf(name))
        open(*view, m_streams[name]);
}

void RecordedStreams::play(const QString &name, double startTime, double recordTime) {
    const auto stream = m_streams.find(name);
    if (stream == m_streams.end())
        return log.info("No stream found in current streams list with name={0}", name);
    stream->startTime = startTime;
    stream->recordTime = recordTime;
    stream->wasPaused = false;
    stream->recordStartTime = Clock::now();
    steer(name);
}

void RecordedStreams::pause(const QString &name, double recordTime) {
    const auto stream = m_streams.find(name);
    if (stream == m_streams.end())
        return;
    stream->startTime = stream->place(recordTime);
    stream->recordTime = recordTime;
    stream->wasPaused = true;
    steer(name);
}

void RecordedStreams::seek(const QString &name, double startTime, double recordTime) {
    const auto stream = m_streams.find(name);
    if (stream == m_streams.end())
        return;
    stream->startTime = startTime;
    stream->recordTime = recordTime;
    steer(name);
}

void RecordedStreams::close(const QString &name) {
    if (!m_streams.contains(name))
        return;
    for (NetStreamExtended *view : viewsOf(name)) {
        view->film()->open({});
        view->playing = false; // before the stream is removed: playingChanged() needs it
    }
    m_streams.remove(name);
}

// --- The views

void RecordedStreams::wanted(const NetStreamEvent &event) {
    m_views.removeIf([&](const auto &view) { return !view || view == event.netStream(); });
    m_views.append(event.netStream());
    const auto stream = m_streams.constFind(event.name());
    if (stream != m_streams.cend())
        open(*event.netStream(), *stream);
}

QList<NetStreamExtended *> RecordedStreams::viewsOf(const QString &name) const {
    QList<NetStreamExtended *> views;
    for (const auto &view : m_views) {
        if (view && view->isWanted() && view->name() == name)
            views += view;
    }
    return views;
}

void RecordedStreams::open(NetStreamExtended &view, const StreamObject &stream) const {
    if (m_isSought)
        return;
    view.film()->open(pathOf(stream.fileName));
    steer(view, stream);
}

void RecordedStreams::steer(NetStreamExtended &view, const StreamObject &stream) const {
    const double place = std::max(stream.place(m_now()), 0.);
    if (std::abs(view.time() * 1000 - place) > kTolerance)
        view.seek(place / 1000);
    if (m_plays && !stream.wasPaused)
        view.film()->play();
    else
        view.film()->pause();
}

void RecordedStreams::steer(const QString &name) {
    if (m_isSought)
        return;
    for (NetStreamExtended *view : viewsOf(name))
        steer(*view, m_streams[name]);
}

void RecordedStreams::setPlaying(bool plays) {
    m_plays = plays;
    for (const QString &name : m_streams.keys())
        steer(name);
}

// On the way to another time, a stream may get another file. So the views open their files again at the end.
void RecordedStreams::setSought(bool isSought) {
    if (std::exchange(m_isSought, isSought) == isSought || isSought)
        return;
    for (const auto &[name, stream] : m_streams.asKeyValueRange()) {
        for (NetStreamExtended *view : viewsOf(name))
            open(*view, stream);
    }
}

// --- Notices for a recorder outside of this program

void RecordedStreams::playingChanged(const NetStreamEvent &event) {
    const auto stream = m_streams.constFind(event.name());
    if (stream == m_streams.cend())
        return;
    const bool plays = event.netStream()->playing;
    double offset = 0;
    if (const auto area = share::ShareModule::getInstance().model()->getVideoAreaByStream(event.name())) {
        offset = area->offsetTime;
    } else if (event.name().startsWith(Const::BROADCAST_STREAM)) {
        offset = Clock::now() - stream->recordStartTime;
    } else {
        return;
    }
    RecorderEvent(RecorderEvent::RECORDER_COMMAND,
                  "_VideoData *" + event.name() + " *" + (plays ? "Play" : "Stop") + " *" +
                      QDir::toNativeSeparators(QDir::cleanPath(folder + '/' + stream->fileName)) + " *" +
                      QString::number(plays ? qRound64(offset) / 1000. : 0, 'g', 12))
        .dispatch();
}

} // namespace palvant::recordplayback
