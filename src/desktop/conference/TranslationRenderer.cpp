#include "desktop/conference/TranslationRenderer.h"

#include "desktop/BroadcastUtils.h"
#include "desktop/conference/SettingsPanel.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/conference/views/SimpleBroadcastingRenderer.h"

namespace palvant::desktop {

using conference::TranslationVO;

TranslationRenderer::TranslationRenderer(const std::shared_ptr<TranslationVO> &data, QWidget *parent)
    : QWidget(parent), m_view(new conference::SimpleBroadcastingRenderer(data, this)),
      mxml_settingsPanel(new SettingsPanel(this)) {
    setFocusPolicy(Qt::TabFocus);
    connect(qApp, &QApplication::focusChanged, this, &TranslationRenderer::showPanel);
    connect(mxml_settingsPanel, &SettingsPanel::changed, this, &TranslationRenderer::showPanel);
    connect(&m_press, &PressCapture::moved, this, [this](const QPointF &point) {
        const QPoint at = point.toPoint();
        m_isDragged =
            m_isDragged || (at - m_pressedAt).manhattanLength() >= QApplication::startDragDistance();
        if (m_isDragged)
            emit dragged(at);
    });
    connect(&m_press, &PressCapture::released, this,
            [this](const QPointF &point) { released(point.toPoint()); });
    connect(&m_press, &PressCapture::lost, this, &TranslationRenderer::dragLost);
    connect(&PVAPI::conferenceGetConferenceModel(), &Record::fieldChanged, this,
            &TranslationRenderer::showInfo);
    setData(data);
}

TranslationRenderer::~TranslationRenderer() {
    data()->disconnect(this); // m_view is deleted later, and changes the record then
    qApp->disconnect(this);   // the focus changes if a button of this view has it
}

const std::shared_ptr<TranslationVO> &TranslationRenderer::data() const {
    return m_view->data();
}

void TranslationRenderer::setData(const std::shared_ptr<TranslationVO> &data) {
    this->data()->disconnect(this);
    m_view->setData(data);
    mxml_settingsPanel->setWindow(data);
    connect(data.get(), &Record::fieldChanged, this, &TranslationRenderer::showInfo);
    showPanel();
    showInfo();
}

void TranslationRenderer::showPanel() {
    const QWidget *const focus = QApplication::focusWidget();
    const bool hasKeyboard = focus && (focus == this || isAncestorOf(focus));
    setAccessibleName(data()->name);
    mxml_settingsPanel->setVisible(m_isOver || hasKeyboard || data()->pining || mxml_settingsPanel->isOpen());
}

void TranslationRenderer::showInfo() {
    const bool isWanted = PVAPI::conferenceGetConferenceModel().showInfo;
    if (isWanted != (broadcastInfo != nullptr)) {
        delete std::exchange(broadcastInfo, isWanted ? new BroadcastUtils(this) : nullptr);
        place();
    }
    if (broadcastInfo) {
        broadcastInfo->setNetStream(data()->netStream);
        broadcastInfo->show();
    }
}

void TranslationRenderer::place() {
    m_view->resize(size());
    mxml_settingsPanel->placeIn(size());
    if (broadcastInfo)
        broadcastInfo->setGeometry(rect().adjusted(0, mxml_settingsPanel->height(), 0, 0));
}

void TranslationRenderer::resizeEvent(QResizeEvent *) {
    place();
}

void TranslationRenderer::enterEvent(QEnterEvent *) {
    m_isOver = true;
    m_hover.mark();
}

void TranslationRenderer::leaveEvent(QEvent *) {
    m_isOver = false;
    m_hover.mark();
}

void TranslationRenderer::mousePressEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return;
    m_pressedAt = event->globalPosition().toPoint();
    m_isDragged = false;
    m_press.start();
}

void TranslationRenderer::released(const QPoint &at) {
    if (m_isDragged)
        emit dropped(at);
    else if (data()->userId->isEmpty())
        mxml_settingsPanel->showUsers();
}

} // namespace palvant::desktop
