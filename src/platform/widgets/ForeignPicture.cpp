#include "platform/widgets/ForeignPicture.h"

#include "platform/device/AnswerLimit.h"
#include "platform/media/PictureReader.h"
#include "platform/widgets/WebLink.h"

#include <QNetworkReply>

namespace palvant {

static constexpr qsizetype largestFile = 2 * 1024 * 1024;
static constexpr int longestSide = 2048;
static constexpr int patience = 30'000;

QImage readForeignPicture(const QByteArray &file, int longestSide) {
    media::PictureReader reader(file);
    const QSize size = reader.size();
    return std::max(size.width(), size.height()) > longestSide ? QImage() : reader.read();
}

QPixmap foreignPicture(const QByteArray &file) {
    return file.size() > largestFile ? QPixmap() : QPixmap::fromImage(readForeignPicture(file, longestSide));
}

void loadForeignPicture(const QUrl &address, QObject *receiver, std::function<void(const QPixmap &)> loaded) {
    if (!isWebLink(address)) {
        QMetaObject::invokeMethod(
            receiver, [loaded] { loaded({}); }, Qt::QueuedConnection);
        return;
    }
    static QPointer<QNetworkAccessManager> network; // deleted together with the application object
    if (!network)
        network = new QNetworkAccessManager(qApp);
    QNetworkRequest request(address);
    request.setTransferTimeout(patience);
    QNetworkReply *reply = network->get(request);
    limitAnswer(reply, largestFile);
    const auto waiting = QObject::connect(reply, &QNetworkReply::finished, reply, [reply, loaded] {
        reply->deleteLater();
        loaded(reply->error() == QNetworkReply::NoError ? foreignPicture(reply->readAll()) : QPixmap());
    });
    // abort() makes the reply emit finished() at once, which must not reach a receiver that is being deleted.
    QObject::connect(receiver, &QObject::destroyed, reply, [reply, waiting] {
        QObject::disconnect(waiting);
        reply->abort();
        reply->deleteLater();
    });
}

} // namespace palvant
