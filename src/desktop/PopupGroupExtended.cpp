#include "desktop/PopupGroupExtended.h"

#include "desktop/PopupManager.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/PopUpLayer.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/Words.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/ResizeTriangle.h"

namespace palvant::desktop {

PopupGroupExtended::PopupGroupExtended(const QString &title)
    : m_title(new Label("title")), m_closeButton(new ButtonWithIcon("close", word("closeWindow"))),
      m_header(new QWidget) {
    auto *row = new QHBoxLayout(m_header);
    row->setContentsMargins(0, 0, 0, 0);
    row->addWidget(m_title, 1);
    row->addWidget(m_closeButton);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(theme::margin), dp(theme::gap), dp(theme::gap), dp(theme::margin));
    column->setSpacing(dp(theme::gap));
    column->addWidget(m_header);
    setFocusPolicy(Qt::ClickFocus);
    setWindowTitle(title);
    connect(m_closeButton, &QAbstractButton::clicked, this, [this] { closeView(); });
    connect(this, &PopUp::opened, this, [this] { setFocus(Qt::PopupFocusReason); });
    connect(&m_press, &PressCapture::moved, this, [this](const QPointF &point) {
        move(point.toPoint() - m_from);
        updatePopUpPosition();
    });
}

void PopupGroupExtended::setContent(QWidget *content) {
    delete std::exchange(m_content, content);
    static_cast<QVBoxLayout *>(layout())->addWidget(content, 1);
}

void PopupGroupExtended::setClosable(bool closable) {
    m_closeButton->setVisible(closable);
}

void PopupGroupExtended::setResizable() {
    connect(new ResizeTriangle(this), &ResizeTriangle::startCustomResize, this,
            [this] { m_isResized = true; });
}

void PopupGroupExtended::closeView() {
    PopupManager::getInstance().hideView(this);
}

void PopupGroupExtended::updatePopUpPosition() {
    const QRect area = layer()->area();
    resize(size().boundedTo(area.size()));
    if (std::exchange(m_placedFor, size()) != size() && !m_isResized)
        return PopUp::updatePopUpPosition();
    const QPoint corner(std::max(0, x()), std::max(0, y()));
    move(std::min(corner.x(), area.width() - width()), std::min(corner.y(), area.height() - height()));
}

void PopupGroupExtended::changeEvent(QEvent *event) {
    if (event->type() == QEvent::LanguageChange)
        m_closeButton->setTip(word("closeWindow"));
    if (event->type() == QEvent::WindowTitleChange) {
        m_title->setText(windowTitle());
        setAccessibleName(windowTitle());
    }
    PopUp::changeEvent(event);
}

void PopupGroupExtended::keyPressEvent(QKeyEvent *event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (event->key() == Qt::Key_Escape && !m_closeButton->isHidden())
        closeView();
    else if (auto *button = qobject_cast<QPushButton *>(focusWidget()); isEnter && button)
        button->click();
    else if (isEnter && m_mainButton)
        m_mainButton->click();
    else
        PopUp::keyPressEvent(event);
}

void PopupGroupExtended::mousePressEvent(QMouseEvent *event) {
    if (!m_isDraggable || event->button() != Qt::LeftButton ||
        !m_header->geometry().contains(event->position().toPoint()))
        return;
    m_from = event->globalPosition().toPoint() - pos();
    m_press.start();
}

} // namespace palvant::desktop
