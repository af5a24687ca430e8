#include "platform/widgets/Picture.h"

#include "platform/widgets/Theme.h"

#include <QIconEngine>
#include <QSvgRenderer>

namespace palvant {

static QByteArray read(const QString &name) {
    for (const char *folder : {":/assets/icons/", ":/assets/"}) {
        QFile file(folder + name + ".svg");
        if (file.open(QIODevice::ReadOnly))
            return file.readAll();
    }
    qCWarning(theme::log, "no picture %s", qPrintable(name));
    return {};
}

namespace {

constexpr int step = 50; // milliseconds

// One movement of a drawing: the transform of its group goes through these values.
struct Movement {
    explicit Movement(const QXmlStreamAttributes &attributes)
        : type(attributes.value("type").toString()), duration(attributes.value("dur").chopped(1).toDouble()) {
        for (const QStringView value : attributes.value("values").split(';')) {
            QList<double> numbers;
            for (const QStringView number : value.split(' ', Qt::SkipEmptyParts))
                numbers.append(number.toDouble());
            values.append(numbers);
        }
        for (const QStringView time : attributes.value("keyTimes").split(';'))
            times.append(time.toDouble());
    }

    QString at(int milliseconds) const {
        const double now = std::fmod(milliseconds / 1000. / duration, 1);
        const auto next = std::upper_bound(times.begin(), times.end(), now) - times.begin();
        const double part = (now - times[next - 1]) / (times[next] - times[next - 1]);
        QStringList numbers;
        for (int i = 0; i < values[next].size(); ++i)
            numbers.append(QString::number(std::lerp(values[next - 1][i], values[next][i], part)));
        return type + '(' + numbers.join(' ') + ')';
    }

    QString type;
    double duration; // seconds
    QList<QList<double>> values;
    QList<double> times; // when each value is reached, from 0 to 1
};

// The drawing in a file, which may be animated. Qt can play such a file, but not show it at a given time, so
// each frame is drawn with the transforms of its time.
class Drawing {
public:
    explicit Drawing(const QByteArray &svg) : m_svg(svg) {
        static const QRegularExpression place("<g>\\s*(<animateTransform[^>]*/>)");
        for (const QRegularExpressionMatch &found : place.globalMatch(m_svg)) {
            QXmlStreamReader element(found.captured(1));
            element.readNextStartElement();
            m_movements.emplace_back(found, Movement(element.attributes()));
        }
    }

    int duration() const {
        double longest = 0;
        for (const auto &[place, movement] : m_movements)
            longest = std::max(longest, movement.duration);
        return std::max(step, int(longest * 1000));
    }

    QByteArray at(int milliseconds) const {
        QString still = m_svg;
        for (auto one = m_movements.crbegin(); one != m_movements.crend(); ++one)
            still.replace(one->first.capturedStart(), one->first.capturedLength(),
                          "<g transform=\"" + one->second.at(milliseconds) + "\">");
        return still.toUtf8();
    }

private:
    QString m_svg;
    std::vector<std::pair<QRegularExpressionMatch, Movement>> m_movements;
};

QPixmap paint(const QByteArray &svg, double opacity, QSize size, double devicePixelRatio) {
    QSvgRenderer renderer(svg);
    renderer.setAspectRatioMode(Qt::KeepAspectRatio);
    QPixmap pixmap(size * devicePixelRatio);
    pixmap.setDevicePixelRatio(devicePixelRatio);
    pixmap.fill(Qt::transparent);
    QPainter painter(&pixmap);
    painter.setOpacity(opacity);
    renderer.render(&painter, QRectF(QPointF(), QSizeF(size)));
    return pixmap;
}

} // namespace

QPixmap picture(const QString &name, const QColor &color, QSize size, double devicePixelRatio) {
    if (name.isEmpty() || size.isEmpty())
        return {};
    const QString key = QString("picture/%1/%2/%3x%4@%5")
                            .arg(name, color.name(QColor::HexArgb))
                            .arg(size.width())
                            .arg(size.height())
                            .arg(devicePixelRatio);
    QPixmap pixmap;
    if (QPixmapCache::find(key, &pixmap))
        return pixmap;

    QByteArray drawing = read(name);
    if (drawing.isEmpty())
        return {};
    drawing.replace("currentColor", color.name().toLatin1());
    drawing.replace("accentColor", theme::accent.name().toLatin1());
    drawing.replace("backgroundColor", theme::raised.name().toLatin1());
    pixmap = paint(Drawing(drawing).at(0), color.alphaF(), size, devicePixelRatio);
    QPixmapCache::insert(key, pixmap);
    return pixmap;
}

const QList<Frame> &movingPicture(const QString &name, QSize size, double devicePixelRatio) {
    static std::map<std::tuple<QString, int, int, double>, QList<Frame>> known;
    QList<Frame> &frames = known[{name, size.width(), size.height(), devicePixelRatio}];
    if (!frames.isEmpty())
        return frames;
    const Drawing drawing(read(name));
    QByteArray last;
    for (int now = 0; now < drawing.duration(); now += step) {
        const QByteArray svg = drawing.at(now);
        if (std::exchange(last, svg) != svg)
            frames.append({paint(svg, 1, size, devicePixelRatio), 0});
        frames.last().end = now + step;
    }
    return frames;
}

namespace {

class Icon : public QIconEngine {
public:
    Icon(const QString &name, const QColor &color) : m_name(name), m_color(color) {}

    void paint(QPainter *painter, const QRect &place, QIcon::Mode, QIcon::State) override {
        painter->drawPixmap(place,
                            picture(m_name, m_color, place.size(), painter->device()->devicePixelRatioF()));
    }
    QPixmap pixmap(const QSize &size, QIcon::Mode, QIcon::State) override {
        return picture(m_name, m_color, size, 1);
    }
    QIconEngine *clone() const override { return new Icon(*this); }

private:
    QString m_name;
    QColor m_color;
};

} // namespace

QIcon icon(const QString &name, const QColor &color) {
    return QIcon(new Icon(name, color));
}

QSize pictureSize(const QString &name) {
    return QSvgRenderer(read(name)).defaultSize();
}

} // namespace palvant
