#include "desktop/conference/TranslationsArea.h"

#include "desktop/conference/TranslationRenderer.h"
#include "lib/containers/TileLayoutEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/conference/views/SlotViews.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

#include <QScrollArea>

namespace palvant::desktop {

using conference::TranslationPointer;

static constexpr double proportion = 4. / 3;
static constexpr QSize leastTile{270, 202};
static constexpr int share = 4; // if a place is moved up, the others get at least a quarter of the room

// A frame as large as the dragged tile. It follows the mouse.
class TranslationsArea::DragFrame final : public QWidget {
public:
    explicit DragFrame(QWidget *parent) : QWidget(parent) {
        setAttribute(Qt::WA_TransparentForMouseEvents);
        hide();
    }
    void follow(const QWidget *tile, const QPoint &at) {
        resize(tile->size());
        move(parentWidget()->mapFromGlobal(at) - rect().center());
        show();
        raise();
    }

protected:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.setPen(QPen(theme::accent, 2));
        painter.drawRect(rect().adjusted(1, 1, -1, -1));
    }
};

TranslationsArea::TranslationsArea()
    : m_model(*conference::ConferenceModule::getInstance().model()), rendererContainer(new QScrollArea(this)),
      m_tiles(new TileLayoutEX), m_nobody(new Label("muted", {}, this)), m_dragFrame(new DragFrame(this)) {
    setAutoFillBackground(true);
    rendererContainer->setFrameShape(QFrame::NoFrame);
    rendererContainer->setFocusPolicy(Qt::NoFocus);
    rendererContainer->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    m_tiles->gap = dp(theme::line);
    auto *tiles = new QWidget;
    tiles->setLayout(m_tiles);
    rendererContainer->setWidget(tiles);
    m_nobody->setAlignment(Qt::AlignCenter);
    const auto setText = [this] { m_nobody->setText(text("conference", "nobodyOnAir")); };
    connect(&Resource::i(), &Resource::textsChanged, this, setText);
    connect(&m_model.translationWindowsList, &ObservableListBase::listChanged, this,
            &TranslationsArea::follow);
    connect(&m_model.translationWindowsList, &ObservableListBase::recordChanged, this,
            [this](Record *, const QString &field) {
                if (field == "movedUp")
                    arrange();
            });
    setText();
    follow();
}

void TranslationsArea::follow() {
    conference::followSlots(m_model, m_renderers,
                            [this](const TranslationPointer &window) { return addRenderer(window); });
    arrange();
}

TranslationRenderer *TranslationsArea::addRenderer(const TranslationPointer &window) {
    auto *renderer = new TranslationRenderer(window, rendererContainer->widget());
    connect(renderer, &TranslationRenderer::dragged, this, [this, renderer](const QPoint &at) {
        if (!renderer->data()->movedUp)
            m_dragFrame->follow(renderer, at);
    });
    connect(renderer, &TranslationRenderer::dropped, this,
            [this, renderer](const QPoint &at) { drop(renderer, at); });
    connect(renderer, &TranslationRenderer::dragLost, m_dragFrame, &QWidget::hide);
    connect(renderer, &QObject::destroyed, m_dragFrame, &QWidget::hide);
    return renderer;
}

void TranslationsArea::drop(const TranslationRenderer *dragged, const QPoint &at) {
    m_dragFrame->hide();
    const auto target = std::ranges::find_if(m_renderers, [&](const TranslationRenderer *one) {
        return one->isVisible() && one->rect().contains(one->mapFromGlobal(at));
    });
    if (target == m_renderers.end() || dragged->data()->movedUp || (*target)->data()->movedUp ||
        dragged->data()->userId() == (*target)->data()->userId())
        return;
    m_model.swapWindows(m_model.translationWindowsList.indexOf(dragged->data()),
                        m_model.translationWindowsList.indexOf((*target)->data()));
}

// --- Where they stand

void TranslationsArea::resizeEvent(QResizeEvent *) {
    arrange();
}

static QSize fitted(const QSize &room) {
    return QSizeF(proportion, 1).scaled(room, Qt::KeepAspectRatio).toSize();
}

// The view goes on playing while it moves.
static void moveInto(QWidget *parent, QWidget *view) {
    if (view->parentWidget() != parent)
        view->setParent(parent);
    view->show();
}

// If a button moves away from under the mouse, Qt sends it no Leave event, and it would stay lit. So it gets
// one here.
static void checkMouse(const QWidget *view) {
    for (QWidget *one : view->findChildren<QWidget *>()) {
        QEvent leave(QEvent::Leave);
        if (one->underMouse() && !one->rect().contains(one->mapFromGlobal(QCursor::pos())))
            QCoreApplication::sendEvent(one, &leave);
    }
}

void TranslationsArea::arrange() {
    std::vector<TranslationRenderer *> tiles = m_renderers;
    const auto up = std::ranges::find_if(
        tiles, [](const TranslationRenderer *renderer) { return renderer->data()->movedUp(); });
    TranslationRenderer *const stage = up == tiles.end() ? nullptr : *up;
    if (stage)
        tiles.erase(up);

    QRect room = rect();
    if (stage) {
        QRect above = room;
        const QSize spare = room.size() - fitted(room.size()); // room that the large place can't fill
        if (!tiles.empty() && room.width() > room.height() * proportion) {
            room.setLeft(room.right() + 1 -
                         std::max({dp(leastTile.width()), room.width() / share, spare.width()}));
            above.setRight(room.left() - 1);
        } else if (!tiles.empty()) {
            room.setTop(room.bottom() + 1 -
                        std::max({dp(leastTile.height()), room.height() / share, spare.height()}));
            above.setBottom(room.top() - 1);
        }
        moveInto(this, stage);
        stage->setGeometry(QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, fitted(above.size()), above)
                               .adjusted(0, 0, -m_tiles->gap, -m_tiles->gap));
    }
    m_nobody->setVisible(m_renderers.empty());
    m_nobody->setGeometry(rect());
    rendererContainer->setVisible(!tiles.empty());
    rendererContainer->setGeometry(room);
    placeTiles(tiles);
    for (const TranslationRenderer *renderer : m_renderers)
        checkMouse(renderer);
}

void TranslationsArea::placeTiles(const std::vector<TranslationRenderer *> &tiles) {
    QSize room = rendererContainer->maximumViewportSize();
    if (tiles.empty() || room.isEmpty())
        return;
    QWidget *const all = rendererContainer->widget();
    while (m_tiles->count())
        delete m_tiles->takeAt(0);
    for (TranslationRenderer *tile : tiles) {
        moveInto(all, tile);
        m_tiles->addWidget(tile);
    }
    const auto setLeast = [this](int width) {
        m_tiles->minElementWidth = width;
        m_tiles->minElementHeight = width / proportion;
    };
    const int least = dp(leastTile.width());
    setLeast(least);
    if (m_tiles->heightForWidth(room.width()) > room.height()) {
        // Leaves the right edge free, by which the window is resized.
        const int edge = dp(theme::gapSmall);
        rendererContainer->resize(rendererContainer->size() - QSize(edge, 0));
        room.rwidth() -= edge + style()->pixelMetric(QStyle::PM_ScrollBarExtent);
        // The participant has to scroll. The tiles are as large as the width allows, but each one can be seen
        // whole.
        const QSize line(room.width() / std::max(1, room.width() / least), room.height());
        setLeast(std::max(least, fitted(line).width()));
    }
    all->resize(room.expandedTo({0, m_tiles->heightForWidth(room.width())}));
    m_tiles->activate();
}

} // namespace palvant::desktop
