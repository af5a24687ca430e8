#include "mobile/conference/ConferenceView.h"

#include "core/events/SystemEvent.h"
#include "lib/containers/TileLayoutEX.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/AlertEX.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/conference/views/SimpleBroadcastingRenderer.h"
#include "modules/conference/views/SlotViews.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>

namespace palvant::mobile {

using conference::SimpleBroadcastingRenderer;

static constexpr int leastWidth = 220;
static constexpr double proportion = 4. / 3;
static constexpr QSize freePlace{200, 56};

ConferenceView::ConferenceView(QWidget *parent)
    : QWidget(parent), titleLabel(new Label("strong")),
      m_model(*conference::ConferenceModule::getInstance().model()),
      rendererContainer(scrollArea(new QWidget)) {
    titleLabel->setContentsMargins(dp(theme::margin), dp(theme::gapSmall), dp(theme::margin),
                                   dp(theme::gapSmall));
    rendererContainer->setWidgetResizable(false);
    rendererContainer->viewport()->installEventFilter(this);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(titleLabel);
    column->addWidget(rendererContainer, 1);

    connect(&m_model.translationWindowsList, &ObservableListBase::listChanged, this, &ConferenceView::follow);
    connect(&m_model.translationWindowsList, &ObservableListBase::recordChanged, this,
            [this](Record *, const QString &field) {
                if (field != "userId")
                    return;
                arrange();
                emit changed();
            });
    connect(&Resource::i(), &Resource::textsChanged, this, &ConferenceView::setTexts);
    StaticDispatcher::instance().subscribe(SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS, this,
                                           &ConferenceView::limitReached);
    setTexts();
    follow();
}

void ConferenceView::setTexts() {
    titleLabel->setText(text("mobile", "conference"));
}

// Participants who stay keep their view, which goes on playing.
void ConferenceView::follow() {
    conference::followSlots(m_model, m_rows, [this](const conference::TranslationPointer &window) {
        auto *row = new SimpleBroadcastingRenderer(window, rendererContainer->widget());
        row->show();
        return row;
    });
    arrange();
    emit changed();
}

static bool isFree(const SimpleBroadcastingRenderer *row) {
    return row->data()->userId->isEmpty();
}

bool ConferenceView::isAnybodyOnAir() const {
    return !std::ranges::all_of(m_rows, isFree);
}

bool ConferenceView::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::Resize)
        arrange();
    return QWidget::eventFilter(object, event);
}

static void place(const std::vector<SimpleBroadcastingRenderer *> &all, const TileResponder &tiles,
                  double top) {
    const QList<QPointF> corners = tiles.coordinates();
    for (std::size_t i = 0; i < all.size(); ++i) {
        const QRectF whole(corners[qsizetype(i)] + QPointF(0, top), QSizeF(tiles.width, tiles.height));
        all[i]->setGeometry(whole.toRect().adjusted(0, 0, -dp(theme::line), -dp(theme::line)));
    }
}

// Free places stand at the bottom and are small. The participants get the rest of the room.
void ConferenceView::arrange() {
    const QSizeF room = rendererContainer->viewport()->size();
    if (room.isEmpty())
        return;
    std::vector<SimpleBroadcastingRenderer *> people, free;
    for (SimpleBroadcastingRenderer *row : m_rows)
        (isFree(row) ? free : people).push_back(row);

    const auto heightOf = [](const TileResponder &tiles) { return tiles.row * tiles.height; };
    const QSizeF line(room.width(), 0); // without a height, tiles get their smallest size
    const TileResponder freeTiles = TileResponder::calculate(
        line, int(free.size()), QSizeF(dp(freePlace.width()), dp(freePlace.height())));
    const QSizeF left(room.width(), std::max(0., room.height() - heightOf(freeTiles)));
    TileResponder faces = TileResponder::calculate(left, int(people.size()),
                                                   QSizeF(dp(leastWidth), dp(leastWidth) / proportion));
    // The tiles don't fit, so the view scrolls, and the tiles fill its width.
    if (heightOf(faces) > left.height()) {
        faces.width = room.width() / faces.column;
        faces.height = faces.width / proportion;
    }
    faces.container = line;
    const double all = heightOf(faces) + heightOf(freeTiles);
    rendererContainer->widget()->resize(int(room.width()), int(std::max(room.height(), all)));
    const double top = std::max(room.height() - all, 0.) / 2;
    place(people, faces, top);
    place(free, freeTiles, top + heightOf(faces));
}

void ConferenceView::limitReached() {
    AlertEX::show(
        {.message = text("conference", "messExceedLimit"), .title = text("alerts", "labelAttention")});
}

} // namespace palvant::mobile
