#include "mobile/conference/ConferenceView.h"

#include "core/events/SystemEvent.h"
#include "lib/events/StaticDispatcher.h"
#include "lib/popups/MobileAlertEX.h"
#include "lib/texts/Resource.h"
#include "mobile/conference/SimpleBroadcastingRenderer.h"
#include "modules/conference/ConferenceModule.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/TouchScroll.h"

#include <QScrollArea>

namespace palvant::mobile {

static constexpr int leastWidth = 220;
static constexpr double proportion = 4. / 3;
static constexpr int leastHeightWithTitle = 960;

ConferenceView::ConferenceView(QWidget *parent)
    : QWidget(parent), titleLabel(new Label("strong")),
      m_model(*conference::ConferenceModule::getInstance().model()),
      rendererContainer(scrollArea(new QWidget)), m_nobody(new Label("muted")) {
    titleLabel->setContentsMargins(dp(theme::margin), dp(theme::gapSmall), dp(theme::margin),
                                   dp(theme::gapSmall));
    m_nobody->setAlignment(Qt::AlignCenter);
    m_nobody->setWordWrap(true);
    rendererContainer->setWidgetResizable(false);
    rendererContainer->viewport()->installEventFilter(this);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(titleLabel);
    column->addWidget(rendererContainer, 1);
    column->addWidget(m_nobody, 1);

    connect(&m_model.translationWindowsList, &ObservableListBase::listChanged, this, &ConferenceView::follow);
    connect(&Resource::i(), &Resource::textsChanged, this, &ConferenceView::setTexts);
    StaticDispatcher::instance().subscribe(SystemEvent::LIMIT_NUMBER_OF_ACTIVE_USERS, this,
                                           &ConferenceView::limitReached);
    setTexts();
    follow();
}

void ConferenceView::setTexts() {
    titleLabel->setText(text("mobile", "conference"));
    m_nobody->setText(text("mobile", "nobodyOnAir"));
}

// Who stays keeps their view, which goes on playing.
void ConferenceView::follow() {
    std::vector<SimpleBroadcastingRenderer *> before = std::exchange(m_rows, {});
    for (const auto &window : m_model.translationWindowsList) {
        const auto known = std::ranges::find_if(
            before, [&](const auto *row) { return row->data()->streamId() == window->streamId(); });
        if (known == before.end()) {
            m_rows.push_back(new SimpleBroadcastingRenderer(window, rendererContainer->widget()));
            m_rows.back()->show();
        } else {
            (*known)->setData(window);
            m_rows.push_back(*known);
            before.erase(known);
        }
    }
    qDeleteAll(before);
    rendererContainer->setVisible(!m_rows.empty());
    m_nobody->setVisible(m_rows.empty());
    arrange();
}

void ConferenceView::resizeEvent(QResizeEvent *) {
    titleLabel->setVisible(height() >= dp(leastHeightWithTitle));
}

bool ConferenceView::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::Resize)
        arrange();
    return QWidget::eventFilter(object, event);
}

void ConferenceView::arrange() {
    const QSizeF room = rendererContainer->viewport()->size();
    const int count = int(m_rows.size());
    if (!count || room.isEmpty())
        return;
    const auto linesOf = [&](int columns) { return (count + columns - 1) / columns; };
    const auto widthIn = [&](int columns) {
        return std::min(room.width() / columns, room.height() / linesOf(columns) * proportion);
    };
    int columns = 1;
    for (int more = 2; more <= count; ++more) {
        if (widthIn(more) > widthIn(columns))
            columns = more;
    }
    double width = widthIn(columns);
    if (width < dp(leastWidth)) {
        columns = std::clamp(int(room.width() / dp(leastWidth)), 1, count);
        width = room.width() / columns;
    }
    const QSizeF face(width, width / proportion);
    const QSizeF all(face.width() * columns, face.height() * linesOf(columns));
    rendererContainer->widget()->resize(int(room.width()), int(std::max(room.height(), all.height())));
    const QPointF from((room.width() - all.width()) / 2, std::max(room.height() - all.height(), 0.) / 2);
    for (int i = 0; i < count; ++i) {
        const QPointF place(i % columns * face.width(), i / columns * face.height());
        const QRect whole = QRectF(from + place, face).toRect();
        m_rows[std::size_t(i)]->setGeometry(whole.adjusted(0, 0, -dp(theme::line), -dp(theme::line)));
    }
}

void ConferenceView::limitReached() {
    MobileAlertEX::show(text("conference", "messExceedLimit"), text("alerts", "labelAttention"), true);
}

} // namespace palvant::mobile
