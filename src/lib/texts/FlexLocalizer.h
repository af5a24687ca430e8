#pragma once

#include "lib/records/ObservableList.h"
#include "lib/texts/LocaleEX.h"

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QTranslator>

class QXmlStreamReader;

namespace palvant {

// Gives the controls of the lower floor their texts: see platform/widgets/Words.h.
class ControlTexts final : public QTranslator {
public:
    bool isEmpty() const override { return false; }
    QString translate(const char *context, const char *key, const char *, int) const override;
};

// Loads the list of locales, then the file of the chosen locale, and puts its texts into Resource. A locale
// is loaded only once. When a load begins while another one is under way, the earlier one is dropped.
class FlexLocalizer final : public QObject {
    Q_OBJECT

public:
    struct LoadError {
        enum Type { Io, Security };
        Type errorType;
        QString errorText;
        int errorID;
    };

    explicit FlexLocalizer(QObject *parent = nullptr);
    static FlexLocalizer &instance();

    // The list is at address + path, and the file of each locale at address + url. With an empty address,
    // both come from inside the program. Chooses the first wanted locale that is in the list, else "ru", else
    // the first one.
    void loadLocalesList(const QString &address, const QString &path, const QStringList &wanted = {});

    // Switches to the locale of this name, or to the first one if there is no such name. Throws while the
    // list is empty.
    void setLocale(const LocalePointer &locale);
    const LocalePointer &selectedLocale() const { return m_selectedLocale; }

    bool isLocaleExist(const QString &idName) const;
    // Returns an empty locale if there is no such name.
    LocalePointer getLocaleByIDName(const QString &idName) const;

    ObservableList<LocaleEX> localesList;

signals:
    void localesListStartLoad();
    void localesListProgress(double percent);
    void localesListLoaded();
    void localeStartLoad();
    void localeProgress(double percent);
    void localeLoaded(const palvant::LocalePointer &locale);
    // The texts of the locale are in place.
    void localeChanged(const palvant::LocalePointer &locale);
    // The list or a locale could not be loaded or read; the texts stay as they were.
    void dataLoadError(const palvant::FlexLocalizer::LoadError &error);

private:
    using Parser = void (FlexLocalizer::*)(const QByteArray &);
    using Progress = void (FlexLocalizer::*)(double);

    void load(const QString &path, Progress progress, Parser parser);
    void stopLoading();
    void finished(Parser parser);
    void localesListParser(const QByteArray &data);
    void resourceParser(const QByteArray &data);
    void readToEnd(QXmlStreamReader &in);

    QNetworkAccessManager m_network;
    QNetworkReply *m_loader = nullptr;
    QString m_localesAddress;
    QStringList m_wanted;
    LocalePointer m_selectedLocale = std::make_shared<LocaleEX>();
    QTranslator m_qtTexts; // what Qt itself writes: the menu of a text field, say
    ControlTexts m_controlTexts;
};

} // namespace palvant
