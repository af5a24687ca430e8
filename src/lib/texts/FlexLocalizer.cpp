#include "lib/texts/FlexLocalizer.h"

#include "lib/log/Guard.h"
#include "lib/log/LogUtil.h"

#include <QCoreApplication>
#include <QLibraryInfo>
#include <QXmlStreamReader>

#include <cmath>

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.lib.locale.FlexLocalizer");

QVariant typedValue(QStringView type, const QString &text) {
    if (type == u"Number" || type == u"int") {
        bool isNumber = false;
        const double number = text.toDouble(&isNumber);
        if (type == u"Number")
            return isNumber ? number : std::nan("");
        return isNumber && std::isfinite(number) ? int(quint32(qint64(std::fmod(number, 4294967296.0)))) : 0;
    }
    if ((type.isEmpty() || type == u"Boolean") && (text == "true" || text == "false"))
        return text == "true";
    return text;
}

} // namespace

QString ControlTexts::translate(const char *context, const char *key, const char *, int) const {
    return qstrcmp(context, "controls") == 0 ? text("controls", key) : QString();
}

FlexLocalizer::FlexLocalizer(QObject *parent) : QObject(parent) {
    QCoreApplication::installTranslator(&m_qtTexts);
    QCoreApplication::installTranslator(&m_controlTexts);
    connect(this, &FlexLocalizer::localeChanged, this, [this](const LocalePointer &locale) {
        (void)m_qtTexts.load("qtbase_" + locale->idName(),
                             QLibraryInfo::path(QLibraryInfo::TranslationsPath));
    });
}

FlexLocalizer &FlexLocalizer::instance() {
    static FlexLocalizer *localizer = new FlexLocalizer(QCoreApplication::instance());
    return *localizer;
}

void FlexLocalizer::loadLocalesList(const QString &address, const QString &path, const QStringList &wanted) {
    m_localesAddress = address.isEmpty() ? "qrc:/" : address;
    emit localesListStartLoad();
    m_wanted = wanted;
    // This signal comes twice: once for the call, and once for the load that begins here.
    emit localesListStartLoad();
    load(path, &FlexLocalizer::localesListProgress, &FlexLocalizer::localesListParser);
}

void FlexLocalizer::setLocale(const LocalePointer &locale) {
    stopLoading();
    if (isLocaleExist(locale->idName))
        m_selectedLocale = locale;
    else if (!localesList.isEmpty())
        m_selectedLocale = localesList.first();
    else
        throw Error("The list of locales is empty.");

    if (m_selectedLocale->isLoaded) {
        Resource::i().install(m_selectedLocale->bundles);
        emit localeChanged(m_selectedLocale);
        return;
    }
    emit localeStartLoad();
    load(m_selectedLocale->url, &FlexLocalizer::localeProgress, &FlexLocalizer::resourceParser);
}

bool FlexLocalizer::isLocaleExist(const QString &idName) const {
    return !getLocaleByIDName(idName)->isEmpty();
}

LocalePointer FlexLocalizer::getLocaleByIDName(const QString &idName) const {
    const auto found = localesList.find([&](const LocaleEX &one) { return one.idName() == idName; });
    return found ? found : std::make_shared<LocaleEX>();
}

void FlexLocalizer::load(const QString &path, Progress progress, Parser parser) {
    stopLoading();
    m_loader = m_network.get(QNetworkRequest(m_localesAddress + path));
    connect(m_loader, &QNetworkReply::downloadProgress, this,
            [this, progress](qint64 loaded, qint64 expected) {
                if (expected > 0)
                    emit(this->*progress)(double(loaded) * 100 / double(expected));
            });
    connect(m_loader, &QNetworkReply::finished, this,
            [this, parser] { guarded(u"localesLoader", [&] { finished(parser); }); });
}

void FlexLocalizer::stopLoading() {
    if (!m_loader)
        return;
    m_loader->disconnect(this);
    m_loader->abort();
    m_loader->deleteLater();
    m_loader = nullptr;
}

void FlexLocalizer::finished(Parser parser) {
    if (const auto error = m_loader->error(); error != QNetworkReply::NoError) {
        const bool isRefused = error == QNetworkReply::ContentAccessDenied ||
                               error == QNetworkReply::InsecureRedirectError ||
                               error == QNetworkReply::SslHandshakeFailedError;
        log.error("{0}", m_loader->errorString());
        emit dataLoadError({isRefused ? LoadError::Security : LoadError::Io, m_loader->errorString(), error});
        return;
    }
    const QByteArray data = m_loader->readAll();
    stopLoading();
    (this->*parser)(data);
}

// Reads on to the end of the file, so that a file of which the end is missing is refused.
void FlexLocalizer::readToEnd(QXmlStreamReader &in) {
    while (!in.atEnd())
        in.readNext();
    if (!in.hasError())
        return;
    const QString message = QString("A file of texts is damaged in line %1: %2").arg(in.lineNumber());
    emit dataLoadError({LoadError::Io, message.arg(in.errorString()), in.error()});
    throw Error(message.arg(in.errorString()));
}

void FlexLocalizer::localesListParser(const QByteArray &data) {
    QXmlStreamReader in(data);
    std::vector<LocalePointer> locales;
    in.readNextStartElement();
    while (in.readNextStartElement()) {
        if (in.name() == u"locale") {
            const auto attributes = in.attributes();
            const auto locale = std::make_shared<LocaleEX>();
            locale->idName = attributes.value("idName").toString();
            locale->label = attributes.value("label").toString();
            locale->url = attributes.value("url").toString();
            locales.push_back(locale);
        }
        in.skipCurrentElement();
    }
    readToEnd(in);
    localesList.assign(locales);
    const auto known =
        std::ranges::find_if(m_wanted, [this](const QString &one) { return isLocaleExist(one); });
    setLocale(getLocaleByIDName(known == m_wanted.end() ? "ru" : *known));
    emit localesListLoaded();
}

void FlexLocalizer::resourceParser(const QByteArray &data) {
    QXmlStreamReader in(data);
    std::vector<BundlePointer> bundles;
    in.readNextStartElement();
    while (in.readNextStartElement()) {
        if (in.name() != u"bundle") {
            in.skipCurrentElement();
            continue;
        }
        const auto bundle = std::make_shared<ResourceBundleEX>(in.attributes().value("name").toString());
        while (in.readNextStartElement()) {
            if (in.name() == u"res") {
                const auto attributes = in.attributes();
                bundle->write(attributes.value("name").toString(),
                              typedValue(attributes.value("type"), attributes.value("value").toString()));
            }
            in.skipCurrentElement();
        }
        bundles.push_back(bundle);
    }
    readToEnd(in);
    m_selectedLocale->bundles = std::move(bundles);
    m_selectedLocale->isLoaded = true;
    Resource::i().install(m_selectedLocale->bundles);
    emit localeLoaded(m_selectedLocale);
    emit localeChanged(m_selectedLocale);
}

} // namespace palvant
