#include "mobile/conference/ConferenceView.h"

#include "core/events/SystemEvent.h"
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

// In how many columns the places are largest.
static int bestColumns(int count, const QSizeF &room) {
    const auto widthIn = [&](int columns) {
        const int lines = (count + columns - 1) / columns;
        return std::min(room.width() / columns, room.height() / lines * proportion);
    };
    int best = 1;
    for (int columns = 2; columns <= count; ++columns) {
        if (widthIn(columns) > widthIn(best))
            best = columns;
    }
    return best;
}

// One row below the other, each of them in the middle.
static void place(const std::vector<SimpleBroadcastingRenderer *> &all, int columns, const QSizeF &size,
                  QPointF middle) {
    const int count = int(all.size());
    for (int i = 0; i < count; ++i) {
        const int row = i / columns;
        const int inRow = std::min(columns, count - row * columns);
        const QPointF corner((i % columns - inRow / 2.) * size.width(), row * size.height());
        const QRect whole = QRectF(middle + corner, size).toRect();
        all[std::size_t(i)]->setGeometry(whole.adjusted(0, 0, -dp(theme::line), -dp(theme::line)));
    }
}

// The people have all the room that a line of free places below them leaves.
void ConferenceView::arrange() {
    const QSizeF room = rendererContainer->viewport()->size();
    if (room.isEmpty())
        return;
    std::vector<SimpleBroadcastingRenderer *> people, free;
    for (SimpleBroadcastingRenderer *row : m_rows)
        (isFree(row) ? free : people).push_back(row);

    const auto linesOf = [](const auto &all, int columns) {
        return (int(all.size()) + columns - 1) / columns;
    };
    const QSizeF freeSize(dp(freePlace.width()), dp(freePlace.height()));
    const int freeColumns = std::max(1, int(room.width() / freeSize.width()));
    const double freeHeight = linesOf(free, freeColumns) * freeSize.height();

    const QSizeF left(room.width(), room.height() - freeHeight);
    int columns = bestColumns(int(people.size()), left);
    double width =
        std::min(left.width() / columns, left.height() / std::max(1, linesOf(people, columns)) * proportion);
    if (width < dp(leastWidth)) {
        columns = std::clamp(int(room.width() / dp(leastWidth)), 1, std::max(1, int(people.size())));
        width = room.width() / columns;
    }
    const QSizeF size(width, width / proportion);
    const double height = linesOf(people, columns) * size.height();
    const double all = height + freeHeight;
    rendererContainer->widget()->resize(int(room.width()), int(std::max(room.height(), all)));
    const QPointF top(room.width() / 2, std::max(room.height() - all, 0.) / 2);
    place(people, columns, size, top);
    place(free, freeColumns, freeSize, top + QPointF(0, height));
}

void ConferenceView::limitReached() {
    AlertEX::show(
        {.message = text("conference", "messExceedLimit"), .title = text("alerts", "labelAttention")});
}

} // namespace palvant::mobile
