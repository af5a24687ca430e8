#pragma once

#include "core/events/RecordErrorEvent.h"
#include "modules/record/model/RecordInfo.h"
#include "modules/recordplayback/model/RecordEvent.h"
#include "platform/device/Unzipper.h"

#include <QFile>

namespace palvant::recordplayback {

// Opens a recording, and reads its calls a few at a time. If the recording can't be opened, a
// RecordErrorEvent is sent.
class RecordFileReader final : public QObject {
    Q_OBJECT

public:
    // An archive is unpacked into this folder, which lies in the program's own one. The folder is deleted
    // when the program ends, or when the archive can't be opened.
    static inline const QString TEMP_DIRECTORY = "temp/";

    explicit RecordFileReader(QObject *parent = nullptr);
    ~RecordFileReader() override;
    static RecordFileReader &getInstance();

    // First step: unpacks an archive. The files of the archive before it are deleted.
    void setFile(const QString &archive);
    // Second step: reads what the modules knew when the recording began, and gives it to the
    // RecordConnectionManager. Without a name, this reads the record file from the archive.
    void startReadInitData(const QString &recordFile = {});
    // Then, again and again: reads the next calls. This reads one block more than asked for, and further ones
    // until there is a call. So the list is empty only at the end of the file.
    QList<RecordEvent> readRecordEvents(int blocks = 1, bool fromStart = false);

    const record::RecordInfoPointer &recordInfo() const { return m_recordInfo; }

signals:
    void progress(double share); // how much of the archive is unpacked: from 0 to 1
    void recordFileUnziped();
    void initDataLoaded();

private:
    void unzipped(const QStringList &files);
    void discard(); // deletes the unpacked files
    void fail(const QString &value = {}, const QString &type = RecordErrorEvent::FILE_ERROR);
    // Reads the next part of the file. Returns nothing if the end of the part is missing.
    std::optional<QByteArray> readPart();
    bool readHeader();
    static QList<RecordEvent> eventsOf(const QVariant &block);

    std::unique_ptr<Unzipper> m_unzipper;
    QFile m_file;
    qint64 m_firstBlock = 0;
    record::RecordInfoPointer m_recordInfo = std::make_shared<record::RecordInfo>();
};

} // namespace palvant::recordplayback
