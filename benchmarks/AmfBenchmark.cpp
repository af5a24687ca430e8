#include "Measure.h"

#include "platform/amf/Amf.h"

#include <QCborValue>

// Compares AMF 3 with Qt's own CBOR, on the same values.

using namespace palvant;

namespace {

QVariant participants() {
    QVariantList values{1000};
    for (int i = 0; i < 1000; ++i) {
        const QString id = QString::number(100000 + i);
        values << id << QString("Участник Иванова %1").arg(i) << "listener"
               << "on"
               << "off"
               << "noRight" << (i % 7 == 0) << ""
               << "users/photos/" + id + ".jpg"
               << "ru" << i << 640 << 480 << 0.75 << 1700000000000.0 + i << true << false << QVariant()
               << "Москва"
               << "participant" + id + "@example.org";
    }
    return values;
}

QVariant chatMessages() {
    QVariantList values{200};
    for (int i = 0; i < 200; ++i)
        values << QString::number(i) << "public" << QString::number(100000 + i % 20) << "Анна Петрова"
               << QString("Добрый день! Вопрос номер %1: где найти запись прошлой встречи?").arg(i)
               << 1700000000000.0 + i * 1000 << (i % 3) << false;
    return values;
}

QVariant longTexts() {
    return QVariantList{QString("Протокол встречи, часть первая. ").repeated(2000),
                        QString("Minutes of the meeting, part two. ").repeated(2000),
                        QString("<p>Смешанный text — «всё вместе»</p>").repeated(2000)};
}

void compareOn(const char *name, const QVariant &value) {
    const QByteArray amf = amf::write3(value);
    const QByteArray cbor = QCborValue::fromVariant(value).toCbor();
    std::printf("%s: AMF 3 %lld bytes, CBOR %lld bytes\n", name, amf.size(), cbor.size());
    benchmark::compare("  write", {{"AMF 3", [&] { amf::write3(value); }},
                                   {"CBOR", [&] { QCborValue::fromVariant(value).toCbor(); }}});
    benchmark::compare("  read", {{"AMF 3", [&] { amf::read3(amf); }},
                                  {"CBOR", [&] { QCborValue::fromCbor(cbor).toVariant(); }}});
}

} // namespace

int main() {
    compareOn("1,000 participants of 20 values", participants());
    compareOn("200 chat messages", chatMessages());
    compareOn("3 long texts", longTexts());
}
