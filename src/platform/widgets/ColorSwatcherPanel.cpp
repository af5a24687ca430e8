#include "platform/widgets/ColorSwatcherPanel.h"

#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"

namespace palvant {

namespace {

// The size of a cell for a finger and for a mouse, in design pixels, including the line beside it.
constexpr theme::Size CELL{44, 24};

} // namespace

// The first column has greys, the second the pure colours. After them come all colours with six levels of
// red, green and blue: green changes from column to column, blue from row to row, red every six columns and
// between the upper and the lower half.
QRgb ColorSwatcherPanel::colorAt(int column, int row) {
    if (column == 0) {
        const int grey = row * 255 / (ROWS - 1);
        return qRgb(grey, grey, grey);
    }
    if (column == 1) {
        static constexpr std::array<QRgb, 6> pure{0xFFFF0000, 0xFF00FF00, 0xFF0000FF,
                                                  0xFFFFFF00, 0xFFFF00FF, 0xFF00FFFF};
        return row < 6 ? 0xFF000000 : pure[std::size_t(row - 6)];
    }
    constexpr int level = 0x33;
    const int step = column - 2;
    return qRgb((step / 6 + row / 6 * 3) * level, step % 6 * level, row % 6 * level);
}

ColorSwatcherPanel::ColorSwatcherPanel(QWidget *parent) : QWidget(parent) {
    setMouseTracking(true);
    setAttribute(Qt::WA_NoMousePropagation);
    setFocusPolicy(Qt::StrongFocus);
    QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
}

// The cells are smaller on a narrow phone.
int ColorSwatcherPanel::pitch(int width) const {
    return std::clamp((width - 1) / COLUMNS, 1, dp(CELL));
}

QSize ColorSwatcherPanel::sizeHint() const {
    const int width = COLUMNS * dp(CELL) + 1;
    return {width, heightForWidth(width)};
}

int ColorSwatcherPanel::heightForWidth(int width) const {
    return ROWS * pitch(width) + 1 + dp(theme::gap) + fontMetrics().height();
}

void ColorSwatcherPanel::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    const int side = pitch(width());
    for (int column = 0; column < COLUMNS; ++column) {
        for (int row = 0; row < ROWS; ++row)
            painter.fillRect(column * side + 1, row * side + 1, side - 1, side - 1,
                             QColor::fromRgb(colorAt(column, row)));
    }
    const bool isMarked = m_cell.x() >= 0;
    if (isMarked) {
        // A black and a white frame, so that it is seen on every colour.
        const QRect frame(m_cell * side, QSize(side, side));
        painter.setPen(QPen(Qt::black, dp(3 * theme::line)));
        painter.drawRect(frame);
        painter.setPen(QPen(Qt::white, dp(theme::line)));
        painter.drawRect(frame);
    }

    const QRect line(0, ROWS * side + dp(theme::gap), width(), fontMetrics().height());
    const QColor color = QColor::fromRgb(isMarked ? colorAt(m_cell.x(), m_cell.y()) : m_selectedColor);
    painter.fillRect(QRect(line.topLeft(), QSize(2 * side, line.height())), color);
    painter.setPen(theme::text);
    painter.drawText(line.adjusted(2 * side + dp(theme::gap), 0, 0, 0), color.name().mid(1));
}

// The line between two cells belongs to the first of them.
void ColorSwatcherPanel::hover(QPointF place) {
    const auto cell = [this](double at, int count) {
        return std::clamp(int(std::ceil(at / pitch(width()))) - 1, 0, count - 1);
    };
    mark({cell(place.x(), COLUMNS), cell(place.y(), ROWS)});
}

void ColorSwatcherPanel::mark(QPoint cell) {
    m_cell = cell;
    update();
    emit hovered(colorAt(cell.x(), cell.y()));
}

void ColorSwatcherPanel::mouseReleaseEvent(QMouseEvent *event) {
    if (event->button() != Qt::LeftButton)
        return;
    hover(event->position());
    if (QRect(0, 0, COLUMNS * pitch(width()) + 1, ROWS * pitch(width()) + 1)
            .contains(event->position().toPoint()))
        select();
}

void ColorSwatcherPanel::keyPressEvent(QKeyEvent *event) {
    static const QHash<int, QPoint> ways{
        {Qt::Key_Left, {-1, 0}}, {Qt::Key_Right, {1, 0}}, {Qt::Key_Up, {0, -1}}, {Qt::Key_Down, {0, 1}}};
    if (ways.contains(event->key())) {
        const QPoint cell = m_cell + ways[event->key()];
        mark({std::clamp(cell.x(), 0, COLUMNS - 1), std::clamp(cell.y(), 0, ROWS - 1)});
    } else if (m_cell.x() >= 0 && (event->key() == Qt::Key_Return || event->key() == Qt::Key_Space)) {
        select();
    } else {
        QWidget::keyPressEvent(event);
    }
}

void ColorSwatcherPanel::select() {
    m_selectedColor = colorAt(m_cell.x(), m_cell.y());
    emit selected(m_selectedColor);
}

} // namespace palvant
