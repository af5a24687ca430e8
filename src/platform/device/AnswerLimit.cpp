#include "platform/device/AnswerLimit.h"

#include <QNetworkReply>

namespace palvant {

void limitAnswer(QNetworkReply *reply, qint64 most) {
    reply->setReadBufferSize(most + 1); // Qt reads no more than this from the network
    const auto check = [=] {
        const qint64 announced = reply->header(QNetworkRequest::ContentLengthHeader).toLongLong();
        if (std::max(reply->bytesAvailable(), announced) > most)
            reply->abort();
    };
    QObject::connect(reply, &QNetworkReply::metaDataChanged, reply, check);
    QObject::connect(reply, &QNetworkReply::readyRead, reply, check);
}

} // namespace palvant
