#include "core/PlayerType.h"

#include "core/NameSpaceFactory.h"
#include "lib/log/Errors.h"
#include "lib/log/LogUtil.h"

namespace palvant {

namespace {

const Logger log = LogUtil::getLogger("org.zelvora.palvant.core.PlayerType");

RuntimeInfo &theRuntime() {
    static RuntimeInfo runtime;
    return runtime;
}

QString typeOf(const RuntimeInfo &runtime) {
    if (runtime.host == RuntimeInfo::Host::Page) {
        const bool isRecording = runtime.startParameters.value("roomName").toString().contains('$');
        return isRecording ? PlayerType::ONLINE_REPLAY : PlayerType::WEB;
    }
    if (runtime.host != RuntimeInfo::Host::Installed)
        return {};
    if (PlayerType::isIOS() || PlayerType::isAndroid() || runtime.system == RuntimeInfo::QNX)
        return PlayerType::MOBILE;
    return runtime.applicationName == "record" ? PlayerType::SERVER_RECORD : PlayerType::OFFLINE_REPLAY;
}

QString browserOf(const QVariantMap &page) {
    const QString agent = page.value("UserAgent").toString();
    if (agent.isEmpty())
        return {};
    static const QRegularExpression browser(R"((opera|chrome|safari|firefox|msie|trident(?=/))/?\s*(\d+)?)",
                                            QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch found = browser.match(agent);
    const QString name = found.captured(1);
    if (name.compare("trident", Qt::CaseInsensitive) == 0) {
        static const QRegularExpression version(R"(\brv[ :]+(\d+))");
        return "IE " + version.match(agent).captured(1);
    }
    if (name == "Chrome") {
        static const QRegularExpression disguised(R"(\b(OPR|Edge)/(\d+))");
        const QRegularExpressionMatch other = disguised.match(agent);
        if (other.hasMatch())
            return (other.captured(1) == "OPR" ? "Opera" : "Edge") + (' ' + other.captured(2));
    }
    QStringList parts{name, found.captured(2)};
    if (parts.at(1).isEmpty())
        parts = {page.value("BrowserAppName").toString(), page.value("BrowserVersion").toString(), "-?"};
    static const QRegularExpression version(R"(version/(\d+))", QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch stated = version.match(agent);
    if (stated.hasMatch())
        parts[1] = stated.captured(1);
    return parts.join(' ');
}

} // namespace

std::optional<QString> PlayerType::s_type;

void PlayerType::setRuntime(const RuntimeInfo &runtime) {
    theRuntime() = runtime;
    s_type.reset();
    NameSpaceFactory::forget();
}

const RuntimeInfo &PlayerType::runtime() {
    return theRuntime();
}

const QString &PlayerType::type() {
    if (!s_type) {
        s_type = typeOf(runtime());
        log.info("Player type: {0}", s_type->isNull() ? "none" : *s_type);
    }
    return *s_type;
}

QString PlayerType::OS() {
    if (!isOnline())
        throw Error("Can't use this getter here! Wrong environment");
    return isIOS() ? "ios" : isAndroid() ? "android" : "web";
}

bool PlayerType::isIOS() {
    return runtime().system == RuntimeInfo::IOS;
}

bool PlayerType::isAndroid() {
    return runtime().system == RuntimeInfo::ANDROID;
}

bool PlayerType::isWindows() {
    return runtime().system.contains("Windows");
}

double PlayerType::version() {
    const QStringList numbers = runtime().version.section(' ', 1).split(',');
    return (numbers.value(0) + '.' + numbers.value(1)).toDouble();
}

QString PlayerType::getBrowser() {
    return browserOf(runtime().browser);
}

} // namespace palvant
