#include "support/Suite.h"
#include "support/Texts.h"

#include <QDirIterator>

using namespace palvant;

// Every text that the code asks for exists in both languages.
class LocalesTest : public QObject {
    Q_OBJECT

private slots:
    void bothLanguagesHoldTheSameTexts() {
        const Texts english = textsOf("en"), russian = textsOf("ru");
        QVERIFY(!english.isEmpty());
        QCOMPARE(russian.keys(), english.keys());
        static const QRegularExpression placeholder("\\{\\d*\\}|<[^>]*>");
        for (const QString &key : english.keys()) {
            QVERIFY2(!english[key].isEmpty() && !russian[key].isEmpty(), qPrintable(key));
            QVERIFY2(matches(placeholder, english[key]) == matches(placeholder, russian[key]),
                     qPrintable(key));
        }
    }

    void theCodeAsksForTextsThatExist() {
        const QStringList known = textsOf("en").keys();
        QStringList missing;
        for (const Request &request : requests()) {
            const QString begin = request.bundle + '.' + request.begin;
            const bool exists = std::any_of(known.begin(), known.end(), [&](const QString &key) {
                return request.isWhole ? key == begin : key.startsWith(begin) && key.endsWith(request.end);
            });
            if (!exists)
                missing += request.place + ": " + begin + (request.isWhole ? "" : "..." + request.end);
        }
        QVERIFY2(missing.isEmpty(), qPrintable("No texts for\n" + missing.join('\n')));
    }

private:
    using Texts = QMap<QString, QString>;

    // The key of a text in the code. If the code puts the key together, only the part that is written out is
    // known.
    struct Request {
        QString place, bundle, begin, end;
        bool isWhole;
    };

    // All texts, by "bundle.key". Two texts with the same key are a fault, since only one of them would ever
    // be seen.
    static Texts textsOf(const QString &locale) {
        Texts texts;
        if (!test::installTexts(locale))
            return texts;
        for (const BundlePointer &bundle : FlexLocalizer::instance().selectedLocale()->bundles) {
            for (const QString &key : bundle->keys())
                texts[bundle->name() + '.' + key] = bundle->getFormatedString(key);
        }
        QFile file(":/locales/" + locale + ".xml");
        if (!file.open(QFile::ReadOnly) || file.readAll().count("<res ") != texts.size())
            QTest::qFail(qPrintable("A name stands twice in " + locale), __FILE__, __LINE__);
        return texts;
    }

    static QStringList matches(const QRegularExpression &expression, const QString &text) {
        QStringList all;
        for (const auto &match : expression.globalMatch(text))
            all += match.captured();
        all.sort();
        return all;
    }

    static QList<Request> requests() {
        static const QRegularExpression call("\\b(?:text|richText|getPropertyByPath)\\(\\s*\"(\\w+)\",\\s*");
        static const QRegularExpression bundle("TextsOf label\\{\"(\\w+)\"\\}");
        static const QRegularExpression label("\\blabel\\(");
        static const QRegularExpression word("\\bword\\((.+?)\\)");
        static const QRegularExpression literal("(\\+\\s*)?\"(\\w+)\"(\\s*\\+)?");
        QList<Request> all;
        for (const char *folder : {"/../src", "/../app"}) {
            QDirIterator files(QT_TESTCASE_SOURCEDIR + QString(folder), {"*.h", "*.cpp"}, QDir::Files,
                               QDirIterator::Subdirectories);
            while (files.hasNext()) {
                QFile file(files.next());
                if (!file.open(QFile::ReadOnly))
                    continue;
                QString code = file.readAll();
                if (const auto labels = bundle.match(code); labels.hasMatch())
                    code.replace(label, "text(\"" + labels.captured(1) + "\", ");
                for (const auto &one : word.globalMatch(code)) {
                    for (const auto &key : literal.globalMatch(one.captured(1)))
                        all += {files.fileName(), "controls", key.captured(2), {}, true};
                }
                for (const auto &one : call.globalMatch(code)) {
                    for (const auto &key : literal.globalMatch(secondArgument(code, one.capturedEnd()))) {
                        const bool isEnd = !key.captured(1).isEmpty(), isBegin = !key.captured(3).isEmpty();
                        all += {files.fileName(), one.captured(1), isEnd ? "" : key.captured(2),
                                isEnd ? key.captured(2) : "", !isEnd && !isBegin};
                    }
                }
            }
        }
        return all;
    }

    static QString secondArgument(const QString &code, qsizetype from) {
        int depth = 0;
        qsizetype to = from;
        for (; to < code.size(); ++to) {
            const QChar sign = code.at(to);
            if (depth == 0 && (sign == ',' || sign == ')'))
                break;
            depth += (sign == '(' || sign == '{') - (sign == ')' || sign == '}');
        }
        return code.sliced(from, to - from);
    }
};

PALVANT_SUITE(LocalesTest)
#include "LocalesTest.moc"
