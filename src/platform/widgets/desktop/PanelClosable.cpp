#include "platform/widgets/desktop/PanelClosable.h"

#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

#include <QAbstractButton>

namespace palvant {

// The title and its arrow.
class ClosableHeader : public QAbstractButton {
public:
    ClosableHeader() {
        setCheckable(true); // checked while the panel is open
        setChecked(true);
        setFocusPolicy(Qt::TabFocus);
        setFont(theme::font(theme::Text::Strong));
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        setAttribute(Qt::WA_Hover);
    }

    QSize sizeHint() const override {
        return {textLeft() + theme::widthOf(text(), font()) + dp(theme::gap), dp(theme::touch)};
    }
    QSize minimumSizeHint() const override { return {3 * textLeft(), dp(theme::touch)}; }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        if (underMouse() && isEnabled())
            paintPanel(painter, rect(), theme::over, theme::radiusSmall);
        const int side = dp(theme::iconSmall);
        if (isEnabled())
            painter.drawPixmap(dp(theme::gapSmall), (height() - side) / 2,
                               picture(isChecked() ? "chevron_down" : "chevron_right", theme::textMuted,
                                       {side, side}, devicePixelRatioF()));
        const QRect place = rect().adjusted(isEnabled() ? textLeft() : dp(theme::gap), 0, 0, 0);
        painter.setPen(theme::text);
        painter.drawText(place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine,
                         fontMetrics().elidedText(text(), Qt::ElideRight, place.width()));
        QStyleOption option;
        option.initFrom(this);
        if (showsKeyboardFocus(option))
            paintFocus(painter, rect(), theme::radiusSmall);
    }

private:
    static int textLeft() { return dp(theme::gapSmall) * 2 + dp(theme::iconSmall); }
};

PanelClosable::PanelClosable(const QString &title, QWidget *content, QWidget *parent)
    : QWidget(parent), m_title(new ClosableHeader), m_header(new QWidget), m_content(content) {
    auto *header = new QHBoxLayout(m_header);
    header->setContentsMargins(0, 0, 0, 0);
    header->setSpacing(0);
    header->addWidget(m_title);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(m_header);
    column->addWidget(content);
    connect(m_title, &QAbstractButton::clicked, this, [this] { setCollapse(!m_collapse); });
    setTitle(title);
}

void PanelClosable::setTitle(const QString &title) {
    m_title->setText(title);
    m_title->setAccessibleName(title);
}

void PanelClosable::addToHeader(QWidget *widget) {
    m_header->layout()->addWidget(widget);
}

void PanelClosable::setCollapseEnabled(bool enabled) {
    m_title->setEnabled(enabled);
}

void PanelClosable::setCollapse(bool collapse) {
    if (!m_title->isEnabled() || std::exchange(m_collapse, collapse) == collapse)
        return;
    m_title->setChecked(!collapse);
    m_content->setVisible(!collapse);
    setSizePolicy(sizePolicy().horizontalPolicy(), collapse ? QSizePolicy::Fixed : QSizePolicy::Preferred);
    emit collapseChanged(collapse);
}

} // namespace palvant
