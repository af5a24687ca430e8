#pragma once

#include "core/events/RecordErrorEvent.h"
#include "modules/record/model/RecordInfo.h"
#include "modules/recordplayback/model/RecordEvent.h"
#include "platform/device/Unzipper.h"

#include <QFile>

namespace palvant::recordplayback {

// Opens a recording, and reads its calls a few at a time. Whatever is wrong with the file ends in a
// RecordErrorEvent.
class RecordFileReader final : public QObject {
    Q_OBJECT

public:
    // Where an archive is unpacked, in the program's folder. It goes when the program ends, or when there is
    // something wrong with it.
    static inline const QString TEMP_DIRECTORY = "temp/";

    explicit RecordFileReader(QObject *parent = nullptr);
    ~RecordFileReader() override;
    static RecordFileReader &getInstance();

    // First an archive, which takes the place of the one before.
    void setFile(const QString &archive);
    // Then what was known when the recording began, which goes to the call channel: of the archive, or of an
    // unpacked record file.
    void startReadInitData(const QString &recordFile = {});
    // Then the calls, a few blocks at a time: one more than asked for, and further ones until there is a
    // call. Goes on where the last read ended. Empty only at the end of the file.
    QList<RecordEvent> readRecordEvents(int blocks = 1, bool fromStart = false);

    const record::RecordInfoPointer &recordInfo() const { return m_recordInfo; }

signals:
    void progress(double share); // of the archive that has been unpacked
    void recordFileUnziped();
    void initDataLoaded();

private:
    void unzipped(const QStringList &files);
    void discard(); // what is unpacked
    void fail(const QString &value = {}, const QString &type = RecordErrorEvent::FILE_ERROR);
    // One value, if it is whole.
    std::optional<QByteArray> readPart();
    bool readHeader();
    static QList<RecordEvent> eventsOf(const QVariant &block);

    std::unique_ptr<Unzipper> m_unzipper;
    QFile m_file;
    qint64 m_firstBlock = 0;
    record::RecordInfoPointer m_recordInfo = std::make_shared<record::RecordInfo>();
};

} // namespace palvant::recordplayback
