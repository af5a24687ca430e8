#pragma once

#include <QWidget>

namespace palvant {

// An image that shows the picture that belongs to its style name, or nothing if there is none. A view changes
// or hides the picture by another style name. A picture that was set with setSource() stays until the style
// name changes.
class ImageEX : public QWidget {
    Q_OBJECT

public:
    explicit ImageEX(const QString &styleName = {}, QWidget *parent = nullptr);

    QString styleName() const { return m_styleName; }
    void setStyleName(const QString &name);

    QString source() const { return m_source; }
    void setSource(const QString &picture); // the name of a picture in assets/
    void setSource(const QPixmap &picture);
    bool isEmpty() const { return m_source.isEmpty() && m_pixmap.isNull(); }

    double opacity() const { return m_opacity; }
    QSize sizeHint() const override;

protected:
    void setOpacity(double opacity);
    void paintEvent(QPaintEvent *event) override;

private:
    QString m_styleName;
    QString m_source;
    QPixmap m_pixmap;
    double m_opacity = 1;
};

} // namespace palvant
