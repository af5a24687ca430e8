#include "modules/resources/model/ResourceVO.h"

#include "lib/texts/Resource.h"
#include "lib/utils/NumberUtil.h"

namespace palvant::resources {

namespace {

constexpr int KILO = 1024;

// Parts of an address that tell which service plays the video.
const QStringList YOUTUBE_HOSTS{"youtube.", "youtu.be", "y2u.be"};
const QString IMBA_HOST = "imba.tv";
const QString VIMEO_HOST = "vimeo.com";

} // namespace

QString ResourceVO::decoded(QString path) {
    static const QRegularExpression broken("%(?![0-9A-Fa-f]{2})");
    if (path.contains(broken))
        return path;
    QStringDecoder utf8(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    const QString text = utf8(QByteArray::fromPercentEncoding(path.toUtf8()));
    return utf8.hasError() ? path : text;
}

QString ResourceVO::sizeFormated() const {
    const auto in = [this](int unit, const char *name) {
        return QString::number(NumberUtil::roundDecimalToPlace(double(size) / unit, 1)) + name;
    };
    return size > KILO * KILO ? in(KILO * KILO, " GB") : size > KILO ? in(KILO, " MB") : in(1, " KB");
}

QString ResourceVO::description() const {
    QStringList details;
    if (convertStatus == FILE_CONVERTING)
        details << text("resources", "labelConverting");
    if (type != URL)
        details << sizeFormated();
    details << userName;
    details.removeAll({});
    return details.join(QStringLiteral(" · "));
}

bool ResourceVO::isViewable() {
    static const QStringList shown{DOCUMENT, PRESENTATION_ISPRING, PRESENTATION_P2F, VIDEO,
                                   IMAGE,    PRESENTATION_RAW};
    return shown.contains(type) || (type == URL && (convertStatus == FILE_CONVERTED || isVimeoURL()));
}

bool ResourceVO::isYouTubeUrl() const {
    return !path->contains("/embed/") &&
           std::ranges::any_of(YOUTUBE_HOSTS, [this](const QString &host) { return path->contains(host); });
}

QString ResourceVO::youTubeIdByPath() const {
    static const QRegularExpression id(R"((?:youtu\.be/|v/|u/\w/|embed/|watch\?v=|&v=|\?v=)([^#&?]*))");
    QRegularExpressionMatch last;
    if (path->lastIndexOf(id, -1, &last) < 0 || last.capturedLength(1) != 11)
        return {};
    return last.captured(1);
}

bool ResourceVO::isImbaURL() const {
    return path->contains(IMBA_HOST);
}

bool ResourceVO::isVimeoURL() {
    const bool isIt = path->contains(VIMEO_HOST);
    if (isIt)
        convertStatus = FILE_CONVERTED;
    return isIt;
}

int ResourceVO::vimeoClipId() const {
    const qsizetype host = path->lastIndexOf(VIMEO_HOST + '/');
    if (host < 1)
        return 0;
    static const QRegularExpression end("[#?]");
    return path->sliced(host).section('/', -1).section(end, 0, 0).toInt();
}

void ResourceVO::write(ParamsReader &out) const {
    const auto copy = clone();
    copy->size = size * KILO;
    copy->PlainRecord::write(out);
}

void ResourceVO::read(ParamsReader &in) {
    PlainRecord::read(in);
    size = size / KILO;
    // Videos of this service need no conversion, whatever the server says.
    if (isImbaURL()) {
        isConvertible = true;
        convertStatus = FILE_CONVERTED;
    }
}

} // namespace palvant::resources
