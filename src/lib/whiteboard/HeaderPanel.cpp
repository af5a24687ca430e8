/*
 * Shows the board's active tool and edits it in place. A click on a tool button goes to the board,
 * and showTool then reads the active tool back, sets the buttons and builds the settings anew. The
 * settings hold references into that ToolModel: a change writes straight to its field and emits
 * toolSet on the board. A change of language runs through setTexts and takes the same way, since
 * the settings contain translated names.
 */
#include "lib/whiteboard/HeaderPanel.h"

#include "lib/texts/Resource.h"
#include "lib/whiteboard/ShapePainter.h"
#include "lib/whiteboard/Stepper.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ColorSwatcherPanel.h"
#include "platform/widgets/ColorSwatcherPicker.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant::whiteboard {

namespace {

// The steps are small where the eye sees small differences.
const std::vector<double> WIDTHS{1, 2, 3, 4, 6, 8, 10, 14, 20, 30, 50};
const std::vector<double> ALPHAS{0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1};
const std::vector<double> FONT_SIZES{10, 12, 14, 18, 24, 32, 48, 72};
const std::vector<QString> FONTS{ToolModel::DEFAULT_FONT, "_serif", "_typewriter"};

constexpr int percentWidth = 76; // room for the text "100%"

QBoxLayout *lineOf(QWidget *widget, Qt::Orientation orientation) {
    auto *line = new QBoxLayout(
        orientation == Qt::Horizontal ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom, widget);
    line->setContentsMargins(0, 0, 0, 0);
    line->setSpacing(0);
    return line;
}

// Gives the index of the nearest value, so a setting that isn't in the list still has a place. If
// two are equally near, the first wins: a width of 5 lies between 4 and 6 and gives index 3, which
// is 4.
int placeOf(double value, const std::vector<double> &values) {
    const auto away = [value](double one) { return std::abs(one - value); };
    return int(std::ranges::min_element(values, {}, away) - values.begin());
}

// The value must be in the list. Otherwise the result is the size of the list, which is no index.
int placeOf(const QString &value, const std::vector<QString> &values) {
    return int(std::ranges::find(values, value) - values.begin());
}

} // namespace

HeaderPanel::HeaderPanel(WhiteBoard &board, Qt::Orientation orientation, QWidget *parent)
    : QWidget(parent), m_board(board), m_orientation(orientation), m_tools(new ToolGrid(orientation)),
      m_settings(new QWidget) {
    addTool(ToolsNames::LINE, "share32_line_icon");
    addTool(ToolsNames::PEN, "share32_pen_icon");
    addTool(ToolsNames::MARKER, "share32_marker_icon");
    addTool(ToolsNames::RECTANGLE, "share32_rect");
    addTool(ToolsNames::ELLIPSE, "share32_ellipse");
    addTool(ToolsNames::TEXT, "share32_text");
    addTool(ToolsNames::CLEAR_TOOL, "share32_clear_all_shapes_icon");
    addTool(ToolsNames::SELECTION, "share32_cursor_icon");
    addTool(ToolsNames::DELETE_SELECTED, "share32_erase_icon");

    // A press on the settings doesn't end the text that is being typed. It must not reach what lies below.
    m_settings->setAttribute(Qt::WA_NoMousePropagation);
    // The tools are at the outer edge, and their settings between them and the board.
    lineOf(this, orientation == Qt::Horizontal ? Qt::Vertical : Qt::Horizontal)->addWidget(m_tools);
    // Only the size across the panel is fixed, so choosing another tool doesn't change how much
    // room the settings take from the board.
    if (orientation == Qt::Horizontal)
        m_settings->setFixedHeight(dp(theme::touch));
    else
        m_settings->setFixedWidth(dp(std::max<int>(theme::touch, percentWidth)));
    layout()->addWidget(m_settings);
    connect(&board, &WhiteBoard::toolChosen, this, &HeaderPanel::showTool);
    connect(&Resource::i(), &Resource::textsChanged, this, &HeaderPanel::setTexts);
    // This also calls showTool, which brings buttons and settings into their first state.
    setTexts();
}

// Goes up from the widget through its parents, so a widget deep inside the settings counts too. A
// ColorSwatcherPanel counts wherever it hangs in the tree. Null gives false.
bool HeaderPanel::isSetting(const QWidget *widget) {
    for (; widget; widget = widget->parentWidget()) {
        const auto *panel = qobject_cast<HeaderPanel *>(widget->parentWidget());
        if ((panel && widget == panel->m_settings) || qobject_cast<const ColorSwatcherPanel *>(widget))
            return true;
    }
    return false;
}

void HeaderPanel::addTool(const QString &type, const QString &picture) {
    // Two tools act at once and never stay chosen.
    const bool acts = type == ToolsNames::CLEAR_TOOL || type == ToolsNames::DELETE_SELECTED;
    Button *button = acts ? new Button("blueButton") : new SimpleToggleButton;
    button->setPicture(picture);
    connect(button, &QAbstractButton::clicked, this, [this, type] {
        m_board.setActiveTool(type);
        // A click has already toggled the button, even that of the tool in use. This sets it again
        // by what the board says.
        showTool();
    });
    button->setParent(m_tools);
    m_buttons[type] = button;
}

void HeaderPanel::showTool() {
    ToolModel *tool = m_board.activeTool();
    // Without an active tool, no button is checked.
    for (const auto &[type, button] : m_buttons)
        button->setChecked(tool && tool->type == type);
    // The widgets are deleted at once, so showTool must not be called from a signal of one of
    // them.
    qDeleteAll(m_settings->findChildren<QWidget *>(Qt::FindDirectChildrenOnly));
    // A widget takes no second layout while it has one, so the old one goes before addSettings
    // makes another.
    delete m_settings->layout();
    if (tool && tool->draws())
        addSettings(*tool);
    // On a phone, the settings take room only while a tool is chosen. At a computer their place always stays
    // free, so that the board doesn't move.
    m_settings->setVisible(tool || theme::density() == theme::Density::Mouse);
}

// The tool must live as long as the widgets made here, because their lambdas refer to it. The
// settings must be empty and without a layout, as showTool leaves them.
void HeaderPanel::addSettings(ToolModel &tool) {
    QBoxLayout *line = lineOf(m_settings, m_orientation);
    auto *color = new ColorSwatcherPicker;
    color->setAccessibleName(text("whiteboard", "color"));
    color->setSelectedColor(tool.color);
    connect(color, &ColorSwatcherPicker::picked, this, [this, &tool](QRgb picked) {
        tool.color = picked;
        emit m_board.toolSet();
    });
    line->addWidget(color, 0, Qt::AlignCenter);

    // The stepper knows only indexes from 0 to the size less one, and the lambdas turn them into
    // values. With a width of 8 it stands at index 5, and a step to 6 writes 10 into the tool.
    // `values` is kept by reference, so it must be one of the lists above and not a local one.
    const auto addStepper = [&](const QString &name, auto &setting, const auto &values, auto paint) {
        auto *stepper = new Stepper(m_orientation, int(values.size()),
                                    [&values, paint](QPainter &painter, const QRect &place, int value) {
                                        paint(painter, place, values[std::size_t(value)]);
                                    });
        stepper->setName(name);
        stepper->setValue(placeOf(setting, values));
        // Connected after setValue, so that showing the nearest value doesn't overwrite a setting
        // that lies between two steps.
        connect(stepper, &Stepper::stepped, this, [this, &setting, &values](int value) {
            setting = values[std::size_t(value)];
            emit m_board.toolSet();
        });
        line->addWidget(stepper);
    };
    const auto number = [](QPainter &painter, const QRect &place, double value) {
        painter.drawText(place, Qt::AlignCenter, QString::number(value));
    };
    if (tool.type == ToolsNames::TEXT) {
        addStepper(text("whiteboard", "fontSize"), tool.fontSize, FONT_SIZES, number);
        addStepper(text("whiteboard", "font"), tool.font, FONTS,
                   [](QPainter &painter, const QRect &place, const QString &font) {
                       ToolModel sample(ToolsNames::TEXT);
                       sample.font = font;
                       // The sample follows the height of its place and not the tool's font size,
                       // so it fits at any setting.
                       sample.fontSize = place.height() * 0.7;
                       painter.setFont(fontOf(sample));
                       painter.drawText(place, Qt::AlignCenter, "Aa");
                   });
    } else {
        addStepper(text("whiteboard", "width"), tool.width, WIDTHS,
                   [number](QPainter &painter, const QRect &place, double width) {
                       const QRect left(place.topLeft(), QSize(place.width() / 2, place.height()));
                       // The dot has the true width of the line until it fills the height: in a
                       // place 40 high, a width of 50 gives a radius of 20.
                       const double radius = std::min(width, double(left.height())) / 2;
                       painter.setBrush(theme::text);
                       painter.drawEllipse(QRectF(left).center(), radius, radius);
                       number(painter, place.adjusted(left.width(), 0, 0, 0), width);
                   });
        addStepper(text("whiteboard", "alpha"), tool.alpha, ALPHAS,
                   [](QPainter &painter, const QRect &place, double alpha) {
                       painter.drawText(place, Qt::AlignCenter,
                                        QString::number(std::lround(alpha * 100)) + '%');
                   });
    }
    line->addStretch();
}

void HeaderPanel::setTexts() {
    for (const auto &[type, button] : m_buttons) {
        button->setAccessibleName(text("whiteboard", type));
        button->setToolTip(text("whiteboard", type));
    }
    showTool();
}

} // namespace palvant::whiteboard
