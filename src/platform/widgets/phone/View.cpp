#include "platform/widgets/phone/View.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

View::View(QWidget *parent) : QWidget(parent) {
    connect(this, &QWidget::windowTitleChanged, this, &QWidget::setAccessibleName);
}

void View::setActionBar(const QList<QWidget *> &content) {
    delete m_actionBar;
    m_actionBar = new QWidget(this);
    m_actionBar->setAutoFillBackground(true);
    QPalette palette = m_actionBar->palette();
    palette.setColor(QPalette::Window, theme::surface);
    m_actionBar->setPalette(palette);

    auto *title = new QLabel(windowTitle());
    title->setTextFormat(Qt::PlainText);
    title->setFont(theme::font(theme::Text::Title));
    title->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    connect(this, &QWidget::windowTitleChanged, title, &QLabel::setText);

    auto *row = new QHBoxLayout(m_actionBar);
    row->setContentsMargins(dp(theme::margin), 0, dp(theme::gap), 0);
    row->addWidget(title, 1);
    for (QWidget *widget : content)
        row->addWidget(widget);
    m_actionBar->show();
    placeActionBar();
}

void View::placeActionBar() {
    if (!m_actionBar)
        return;
    const int height = std::max(dp(theme::touch + theme::gap), m_actionBar->sizeHint().height());
    m_actionBar->setGeometry(0, 0, width(), height);
    setContentsMargins(0, height, 0, 0);
}

bool View::event(QEvent *event) {
    if (event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
        placeActionBar();
    return QWidget::event(event);
}

} // namespace palvant
