#include "modules/recordplayback/RecordFileReader.h"

#include "core/Const.h"
#include "core/connection/RecordConnectionManager.h"
#include "core/events/RecordErrorEvent.h"
#include "lib/log/LogUtil.h"
#include "lib/store/Storage.h"
#include "platform/amf/Amf.h"

#include <QCoreApplication>
#include <QDir>
#include <QtEndian>

namespace palvant::recordplayback {

static const Logger log = LogUtil::getLogger("org.zelvora.palvant.modules.recordplayback.RecordFileReader");

static constexpr qint64 kLengthSize = 4;

static QString folder() {
    return Storage::path(RecordFileReader::TEMP_DIRECTORY);
}

// The extension is what the name ends with in letters, digits and underscores. Capital letters matter.
static bool isRecordFile(const QString &name) {
    static const QRegularExpression end("\\w*$");
    return end.match(name).captured() == Const::RECORD_EXTENSION;
}

RecordFileReader::RecordFileReader(QObject *parent) : QObject(parent) {}

RecordFileReader::~RecordFileReader() {
    discard();
}

void RecordFileReader::discard() {
    m_file.close();
    if (std::exchange(m_unzipper, nullptr))
        QDir(folder()).removeRecursively();
}

RecordFileReader &RecordFileReader::getInstance() {
    static QPointer<RecordFileReader> reader;
    if (!reader)
        reader = new RecordFileReader(QCoreApplication::instance());
    return *reader;
}

// --- The archive

void RecordFileReader::setFile(const QString &archive) {
    log.info("Load file: {0}", archive);
    m_file.close();
    m_unzipper = std::make_unique<Unzipper>();
    // The connections end together with the unzipper, so a replaced one doesn't call anything here.
    Unzipper *const unzipper = m_unzipper.get();
    connect(unzipper, &Unzipper::progress, unzipper, [this](double share) { emit progress(share); });
    connect(unzipper, &Unzipper::finished, unzipper, [this](const QStringList &files) { unzipped(files); });
    connect(unzipper, &Unzipper::failed, unzipper, [this] { fail(); });
    connect(unzipper, &Unzipper::tooLarge, unzipper, [this] { fail(RecordErrorEvent::TOO_LARGE); });
    connect(unzipper, &Unzipper::refused, unzipper, [](const QString &entry, const QString &reason) {
        log.info("Left out of the archive: {0}. {1}", entry, reason);
    });
    QDir(folder()).removeRecursively();
    QDir().mkpath(folder());
    QFile::setPermissions(folder(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    m_unzipper->unzip(archive, folder());
}

void RecordFileReader::unzipped(const QStringList &files) {
    const auto last = std::find_if(files.rbegin(), files.rend(), isRecordFile);
    const QString name = last == files.rend() ? QString() : *last;
    log.info("Record file name: {0}", name);
    if (name.isEmpty())
        return fail();
    m_file.setFileName(folder() + name);
    emit recordFileUnziped();
}

void RecordFileReader::fail(const QString &value, const QString &type) {
    discard();
    RecordErrorEvent(type, value).dispatch();
}

// --- The state at the start of the recording

void RecordFileReader::startReadInitData(const QString &recordFile) {
    if (!recordFile.isEmpty())
        m_file.setFileName(recordFile);
    log.info("Start reading record data from file: {0}", m_file.fileName());
    RecordConnectionManager::getInstance().modulesData.clear();
    m_recordInfo = std::make_shared<record::RecordInfo>();
    bool isRead = false;
    try {
        isRead = m_file.open(QFile::ReadOnly) && readHeader();
    } catch (const amf::DecodeError &error) {
        log.error("The recording is damaged: {0}", error.what());
    }
    if (!isRead)
        return fail();
    if (m_recordInfo->version != Const::RECORD_VERSION)
        return fail(QString::number(m_recordInfo->version), RecordErrorEvent::VERSION_ERROR);
    emit initDataLoaded();
}

bool RecordFileReader::readHeader() {
    const std::optional<QByteArray> header = readPart();
    const QVariantMap members = header ? amf::read3File(*header).toMap() : QVariantMap();
    if (!members.contains("version"))
        return false;
    m_recordInfo->read(members);
    log.info("Record info initial size: {0}. Record info: {1}", header->size(), m_recordInfo->toString());
    if (m_recordInfo->version != Const::RECORD_VERSION)
        return true;

    const std::optional<QByteArray> data = readPart();
    if (!data)
        return false;
    log.info("Modules data initial size: {0}", data->size());
    const QVariant answers = amf::read3File(*data);
    if (answers.typeId() != QMetaType::QVariantList)
        return false;
    for (const QVariant &one : answers.toList()) {
        const QVariantMap members = one.toMap();
        RecordConnectionManager::getInstance().modulesData.append(
            {members["method"].toString(), members["result"].toList()});
    }
    m_firstBlock = m_file.pos();
    log.info("Position before event data: {0}", m_firstBlock);
    return true;
}

std::optional<QByteArray> RecordFileReader::readPart() {
    const QByteArray length = m_file.read(kLengthSize);
    const qint32 size = length.size() == kLengthSize ? qFromBigEndian<qint32>(length.constData()) : 0;
    if (size <= 0 || size > m_file.size() - m_file.pos())
        return {};
    QByteArray part = m_file.read(size);
    return part.size() == size ? std::optional(part) : std::nullopt;
}

// --- The recorded calls

QList<RecordEvent> RecordFileReader::readRecordEvents(int blocks, bool fromStart) {
    QList<RecordEvent> events;
    if (!m_file.isOpen())
        return events;
    if (fromStart)
        m_file.seek(m_firstBlock);
    for (int i = 0; i <= blocks || events.isEmpty(); ++i) {
        const qint64 start = m_file.pos();
        const std::optional<QByteArray> block = readPart();
        if (!block) {
            m_file.seek(start);
            break;
        }
        try {
            events += eventsOf(amf::read3File(*block));
        } catch (const amf::DecodeError &error) {
            log.error("A part of the recording is damaged: {0}", error.what());
        }
    }
    return events;
}

QList<RecordEvent> RecordFileReader::eventsOf(const QVariant &block) {
    QList<RecordEvent> events;
    double time = 0;
    for (const QVariant &one : block.toList()) {
        const QVariantMap members = one.toMap();
        // If the time of a call isn't a number, the call is due together with the one before it. Otherwise it
        // would never be due, and would hold up all calls after it.
        if (const double own = members["eventTime"].toDouble(); std::isfinite(own))
            time = own;
        events.append({time, members["params"].toList()});
    }
    return events;
}

} // namespace palvant::recordplayback
