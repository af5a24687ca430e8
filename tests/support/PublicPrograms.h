#pragma once

#include "support/Film.h"

#include <QTcpServer>
#include <QTemporaryDir>

namespace palvant::test {

// The samples in a file, or in its bytes, that holds nothing but 16-bit samples.
inline std::vector<float> toSamples(const QByteArray &bytes) {
    std::vector<float> samples;
    for (qsizetype i = 0; i + 1 < bytes.size(); i += 2)
        samples.push_back(qFromLittleEndian<qint16>(bytes.constData() + i) / 32768.f);
    return samples;
}
inline std::vector<float> readSamples(const QString &path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? toSamples(file.readAll()) : std::vector<float>();
}

// Runs nginx as long as this object exists.
class Nginx {
public:
    static inline const QByteArray LIVE_STREAMS = "rtmp { access_log off; server { listen 127.0.0.1:PORT; "
                                                  "application live { live on; publish_notify on; } } }";

    explicit Nginx(const QByteArray &servers = LIVE_STREAMS) {
        m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        // Another program may take the free port first. Then nginx ends, and begins again with another port.
        for (int tries = 0; tries < 5 && !start(servers); ++tries)
            ;
    }
    ~Nginx() {
        m_process.terminate();
        m_process.waitForFinished();
    }

    QString url() const { return QString("rtmp://127.0.0.1:%1/live").arg(m_port); }
    QString webAddress() const { return QString("http://127.0.0.1:%1/").arg(m_port); }

private:
    // Returns whether nginx listens.
    bool start(QByteArray servers) {
        QTcpServer free;
        free.listen(QHostAddress::LocalHost);
        m_port = free.serverPort();
        free.close();
        QFile configuration(m_directory.filePath("nginx.conf"));
        configuration.open(QFile::WriteOnly);
        configuration.write("load_module /usr/lib/nginx/modules/ngx_rtmp_module.so;\n"
                            "daemon off; master_process off; pid nginx.pid; error_log stderr;\n"
                            "events {}\n" +
                            servers.replace("PORT", QByteArray::number(m_port)));
        configuration.close();
        m_process.start("/usr/sbin/nginx", {"-p", m_directory.path(), "-c", configuration.fileName()});
        m_process.waitForStarted();
        const QString whenItListens = m_directory.filePath("nginx.pid");
        while (m_process.state() == QProcess::Running && !QFile::exists(whenItListens))
            m_process.waitForFinished(20);
        return m_process.state() == QProcess::Running;
    }

    QTemporaryDir m_directory;
    QProcess m_process;
    quint16 m_port = 0;
};

} // namespace palvant::test
