#include "lib/utils/LocalConnectionConnector.h"
#include "support/Suite.h"

using palvant::LocalConnectionConnector;

class LocalConnectionConnectorTest final : public QObject {
    Q_OBJECT

private slots:
    void onlyNamedFunctionsAreCalled() {
        QStringList heard;
        const auto hear = [&](const QString &who) {
            return LocalConnectionConnector::Receiver{{"call", [&heard, who](const QVariantList &arguments) {
                                                           heard << who + QString::number(arguments.size());
                                                       }}};
        };
        LocalConnectionConnector main("wizard", "main", hear("main"));
        QVERIFY(!main.isHeard());
        main.send("call"); // nobody listens yet, but it arrives later, so whoever listens by then gets it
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
            second.close(); // this end never listened, so the first one still does
            QVERIFY(main.isHeard());
            main.send("call");
        }
        QCoreApplication::processEvents();
        QCOMPARE(heard.size(), 3);
    }
};

PALVANT_SUITE(LocalConnectionConnectorTest)
#include "LocalConnectionConnectorTest.moc"
