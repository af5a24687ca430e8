#include "lib/utils/LocalConnectionConnector.h"
#include "support/Suite.h"

using palvant::LocalConnectionConnector;

class LocalConnectionConnectorTest final : public QObject {
    Q_OBJECT

private slots:
    void onlyTheNamedOnesHear() {
        QStringList heard;
        const auto hear = [&](const QString &who) {
            return LocalConnectionConnector::Receiver{{"call", [&heard, who](const QVariantList &arguments) {
                                                           heard << who + QString::number(arguments.size());
                                                       }}};
        };
        LocalConnectionConnector main("wizard", "main", hear("main"));
        QVERIFY(!main.isHeard());
        main.send("call"); // to nobody, and once it comes to whoever is there by then
        {
            LocalConnectionConnector wizard("main", "wizard", hear("wizard"));
            LocalConnectionConnector second("main", "wizard", hear("second"));
            QVERIFY(main.isHeard());
            main.send("call", {3, true});
            main.send("deleteLater");
            second.send("call");
            QCOMPARE(heard, QStringList());
            QCoreApplication::processEvents();
            QCOMPARE(heard, (QStringList{"wizard0", "wizard2", "main0"}));
            second.close(); // which never listened
            QVERIFY(main.isHeard());
            main.send("call");
        }
        QCoreApplication::processEvents();
        QCOMPARE(heard.size(), 3);
    }
};

PALVANT_SUITE(LocalConnectionConnectorTest)
#include "LocalConnectionConnectorTest.moc"
