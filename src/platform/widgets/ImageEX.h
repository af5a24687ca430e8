#pragma once

#include <QWidget>

namespace palvant {

// An image that shows the picture of its style name, and nothing for a style without one: a view changes the
// picture, or hides it, by changing the name. A picture set directly stays until then.
class ImageEX : public QWidget {
    Q_OBJECT

public:
    explicit ImageEX(const QString &styleName = {}, QWidget *parent = nullptr);

    QString styleName() const { return m_styleName; }
    void setStyleName(const QString &name);

    QString source() const { return m_source; }
    void setSource(const QString &picture); // of assets/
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
