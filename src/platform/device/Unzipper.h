#pragma once

#include <QObject>

#include <atomic>
#include <functional>
#include <thread>

namespace palvant {

// Unpacks a ZIP archive, which may come from anybody, in a thread of its own. What would lead out of the
// folder, links and devices are left out; so is an entry that is damaged.
class Unzipper final : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;
    ~Unzipper() override; // no longer unpacks

    // Ends with one of the signals.
    void unzip(const QString &archive, const QString &folder);

    // What the archive may take of the disk, in bytes.
    std::function<qint64(const QString &folder)> room = roomOnDisk;

signals:
    void progress(double share);
    void refused(const QString &entry, const QString &reason);
    void finished(const QStringList &files); // in the archive's order, relative to the folder
    void failed();                           // it can't be read
    void tooLarge();

private:
    class Archive;

    static qint64 roomOnDisk(const QString &folder);
    void run(const QString &archive, const QString &folder);

    std::atomic<bool> m_ends = false;
    std::thread m_thread;
};

} // namespace palvant
