#pragma once

#include "support/PublicPrograms.h"

namespace palvant::test {

// A sound server of our own, without hardware and in a folder of its own: no other program hears it. What is
// played into "room" comes out of "Microphone", and what the program plays comes out of "Echo".
class SoundServer {
public:
    explicit SoundServer(bool isPipeWire) : m_isPipeWire(isPipeWire) {
        qputenv("XDG_RUNTIME_DIR", path("").toUtf8());
        qputenv("XDG_CONFIG_HOME", path("config").toUtf8());
        qputenv("XDG_STATE_HOME", path("state").toUtf8());
        qputenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=" + path("bus").toUtf8());
        qputenv("PULSE_SERVER", "unix:" + socket().toUtf8());
        QDir(path("")).mkpath("pulse");
        // The computer's own devices are left alone.
        write("main",
              "alsa_monitor.enabled = false v4l2_monitor.enabled = false libcamera_monitor.enabled = false");
        write("bluetooth", "bluez_monitor.enabled = false");
    }
    ~SoundServer() { stop(); }

    QString socket() const { return path("pulse/native"); }
    qint64 processId() const { return m_processes.back()->processId(); }

    void start() {
        if (m_isPipeWire) {
            run("dbus-daemon", {"--session", "--nofork", "--nopidfile", "--address=unix:path=" + path("bus")},
                "bus");
            run("pipewire", {}, "pipewire-0");
            startManager();
            run("pipewire-pulse", {}, "pulse/native");
        } else {
            run("pulseaudio",
                {"-n", "--daemonize=no", "--exit-idle-time=-1", "--use-pid-file=no", "--disable-shm=yes",
                 "-L", "module-always-sink", "-L",
                 "module-native-protocol-unix auth-anonymous=1 socket=" + socket()},
                "pulse/native");
        }
    }
    void stop() {
        while (!m_processes.empty()) {
            end(*m_processes.back());
            m_processes.pop_back();
        }
    }

    void plugIn() const {
        const QString microphone = "load-module module-remap-source master=%1.monitor source_name=%2 "
                                   "source_properties=device.description=%3";
        for (const QString &command :
             {QString("load-module module-null-sink sink_name=speaker"),
              QString("load-module module-null-sink sink_name=room"), QString("set-default-sink speaker"),
              microphone.arg("room", "microphone", "Microphone"), microphone.arg("speaker", "echo", "Echo"),
              QString("set-default-source microphone")}) {
            const auto succeeds = [&] { return test::run("pactl", command); };
            QVERIFY2(waitFor(succeeds), qPrintable(command)); // a new device may come late
        }
    }
    void unplug() const {
        QVERIFY(test::run("pactl", "unload-module module-remap-source"));
        QVERIFY(test::run("pactl", "unload-module module-null-sink"));
    }

    // PipeWire leaves it to another program to find devices and to connect streams with them.
    bool hasManager() const { return m_isPipeWire; }
    void startManager() { run("wireplumber", {}, {}); }
    void stopManager() {
        const auto manager = std::ranges::find(m_processes, "wireplumber", &QProcess::program);
        end(**manager);
        m_processes.erase(manager);
    }

private:
    QString path(const QString &name) const { return m_directory.filePath(name); }

    void write(const QString &part, const QByteArray &text) const {
        const QString folder = path("config/wireplumber/" + part + ".lua.d");
        QDir().mkpath(folder);
        QFile file(folder + "/51-no-hardware.lua");
        QVERIFY(file.open(QFile::WriteOnly));
        file.write(text);
    }

    // Returns when the program listens there.
    void run(const QString &program, const QStringList &arguments, const QString &socket) {
        if (!socket.isEmpty())
            QFile::remove(path(socket));
        m_processes.push_back(std::make_unique<QProcess>());
        m_processes.back()->start(program, arguments);
        QVERIFY(m_processes.back()->waitForStarted());
        QTRY_VERIFY(socket.isEmpty() || QFile::exists(path(socket)));
    }
    static void end(QProcess &process) {
        process.terminate();
        process.waitForFinished();
    }

    const bool m_isPipeWire;
    const QTemporaryDir m_directory;
    std::vector<std::unique_ptr<QProcess>> m_processes;
};

} // namespace palvant::test
