#pragma once

#include <QObject>

#include <atomic>
#include <functional>
#include <thread>

namespace palvant {

// Unpacks a ZIP archive in a thread of its own. The archive may come from anybody: entries that would lead
// out of the folder, links and devices are left out, and so are damaged entries.
class Unzipper final : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    ~Unzipper() override; // stops unpacking

    // Call this once. At the end, finished(), failed() or tooLarge() is emitted.
    void unzip(const QString &archive, const QString &folder);

    // How many bytes the files of the archive may take on the disk.
    std::function<qint64(const QString &folder)> room = roomOnDisk;

signals:
    void progress(double share);
    void refused(const QString &entry, const QString &reason);
    void finished(const QStringList &files); // in the order of the archive, relative to the folder
    void failed();                           // the archive can't be read
    void tooLarge();

private:
    class Archive;

    static qint64 roomOnDisk(const QString &folder);
    void run(const QString &archive, const QString &folder);

    std::atomic<bool> m_ends = false;
    std::thread m_thread;
};

} // namespace palvant
