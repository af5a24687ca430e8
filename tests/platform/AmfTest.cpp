#include "platform/amf/Amf.h"

#include "support/Suite.h"

namespace palvant::amf {

class AmfTest : public QObject {
    Q_OBJECT

private slots:
    void keepsValues();
};

void AmfTest::keepsValues() {
    const QVariantList values{{},
                              true,
                              1,
                              -1,
                              268435455,
                              -268435456,
                              1.5,
                              1e300,
                              "",
                              "текст",
                              QString(70000, 'x'),
                              QByteArray("\0a", 2),
                              QVariantList{1, QVariantList{"a"}},
                              QVariantMap{{"", 1}, {"a", QVariantMap{}}},
                              QDateTime::fromMSecsSinceEpoch(1234567890123, Qt::UTC)};
    QCOMPARE(read3(write3(values)), QVariant(values));
    QCOMPARE(read0(writeMixed(values)), values);
}

} // namespace palvant::amf

using palvant::amf::AmfTest;
PALVANT_SUITE(AmfTest)

#include "AmfTest.moc"
