#include "platform/widgets/ThemeStyle.h"

#include "platform/widgets/ErrorMark.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"

namespace palvant {

static constexpr theme::Size indicator{40, 32};
static constexpr theme::Size tick{32, 24};
static constexpr theme::Size dot{10, 8};
static constexpr theme::Size sliderGroove{8, 6};
static constexpr int scrollBar = 20;
static constexpr theme::Size menuRow{72, 52};

void paintPanel(QPainter &painter, const QRectF &place, const QColor &fill, int radius,
                const QColor &outline) {
    const double pen = outline.alpha() ? dp(theme::line) : 0;
    const double round = std::min<double>(dp(radius), place.height() / 2);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(pen ? QPen(outline, pen) : Qt::NoPen);
    painter.setBrush(fill);
    painter.drawRoundedRect(place.adjusted(pen / 2, pen / 2, -pen / 2, -pen / 2), round, round);
    painter.restore();
}

// A light ring with a dark line beside it, so that it is seen on every surface.
void paintFocus(QPainter &painter, const QRectF &place, int radius) {
    const int width = dp(2 * theme::line);
    paintPanel(painter, place.adjusted(width, width, -width, -width), Qt::transparent, radius - 4,
               theme::background);
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(QPen(theme::text, width));
    painter.setBrush(Qt::NoBrush);
    const double half = width / 2.0;
    const double round = std::min<double>(dp(radius), place.height() / 2) - half;
    painter.drawRoundedRect(place.adjusted(half, half, -half, -half), round, round);
    painter.restore();
}

bool showsKeyboardFocus(const QStyleOption &option) {
    return option.state & QStyle::State_HasFocus && option.state & QStyle::State_KeyboardFocusChange;
}

static void fade(QPainter *painter, const QStyleOption *option) {
    if (!(option->state & QStyle::State_Enabled))
        painter->setOpacity(painter->opacity() * theme::disabledOpacity);
}

static void paintPicture(QPainter *painter, const QString &name, const QColor &color, const QRect &place) {
    painter->drawPixmap(place, picture(name, color, place.size(), painter->device()->devicePixelRatioF()));
}

static QRect centred(const QSize &size, const QRect &place) {
    return QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, place);
}

// All cells of a row together look like one surface, with round corners only at its two ends.
static void paintCell(QPainter &painter, const QStyleOption *option, const QColor &fill) {
    const auto *item = qstyleoption_cast<const QStyleOptionViewItem *>(option);
    const auto position = item ? item->viewItemPosition : QStyleOptionViewItem::Invalid;
    const bool isBegin = position == QStyleOptionViewItem::Beginning;
    const bool isEnd = position == QStyleOptionViewItem::End;
    const bool isMiddle = position == QStyleOptionViewItem::Middle;
    const int beyond = dp(2 * theme::radiusSmall);
    painter.save();
    painter.setClipRect(option->rect, Qt::IntersectClip);
    paintPanel(painter,
               option->rect.adjusted(isEnd || isMiddle ? -beyond : 0, 0, isBegin || isMiddle ? beyond : 0, 0),
               fill, theme::radiusSmall);
    painter.restore();
}

// The title of a column, with an arrow if the list is sorted by it.
static void paintHeader(QPainter *painter, const QStyleOption *option) {
    const QRect &place = option->rect;
    painter->fillRect(place, theme::surface);
    painter->fillRect(place.adjusted(0, place.height() - dp(theme::line), 0, 0), theme::divider);
    const auto *header = qstyleoption_cast<const QStyleOptionHeader *>(option);
    if (!header)
        return;
    if (option->state & QStyle::State_MouseOver && option->state & QStyle::State_Enabled)
        painter->fillRect(place, theme::over);
    if (!header->icon.isNull()) {
        const int side = dp(theme::iconSmall);
        header->icon.paint(painter,
                           QStyle::alignedRect(option->direction, Qt::AlignCenter, {side, side}, place));
        return;
    }
    const bool sorts = header->sortIndicator != QStyleOptionHeader::None;
    const int arrow = sorts ? dp(theme::iconSmall) * 3 / 4 : 0;
    const int inset = dp(theme::gap) + 1; // as in the rows
    const QRect room = place.adjusted(inset, 0, -inset - arrow, 0);
    painter->save();
    painter->setFont(theme::font(theme::Text::Caption));
    painter->setPen(sorts ? theme::text : theme::textMuted);
    const QString text = painter->fontMetrics().elidedText(header->text, Qt::ElideRight, room.width());
    const int width = std::min(theme::widthOf(text, painter->font()), room.width());
    const QRect label =
        QStyle::alignedRect(option->direction, header->textAlignment, {width, room.height()}, room);
    painter->drawText(label, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine, text);
    const bool isAscending = header->sortIndicator == QStyleOptionHeader::SortDown; // Qt's name for it
    if (sorts)
        paintPicture(painter, isAscending ? "chevron_up" : "chevron_down", theme::text,
                     {label.right() + 1, place.center().y() - arrow / 2, arrow, arrow});
    painter->restore();
}

ThemeStyle::ThemeStyle() : QProxyStyle("Fusion") {}

static bool isTextArea(const QWidget *widget) {
    return qobject_cast<const QTextEdit *>(widget) || qobject_cast<const QPlainTextEdit *>(widget);
}

static bool isDropDown(const QWidget *widget) {
    return widget && widget->inherits("QComboBoxPrivateContainer");
}

// --- What would wait. Qt drags selected text and rows, and shows the menu of a number, in an event loop of
// its own. Meanwhile others may close the view, and when the loop ends, Qt goes on with a widget that is
// gone.

static bool isTextIn(const QWidget *viewport) {
    const auto *area = qobject_cast<const QAbstractScrollArea *>(viewport->parentWidget());
    return isTextArea(area) && area->viewport() == viewport;
}

// Qt drags what was selected before the press, so nothing stays selected. The press begins a new selection.
template<class TextArea>
static void deselect(QObject *area, const QPoint &pressed) {
    if (auto *text = qobject_cast<TextArea *>(area); text && text->textCursor().hasSelection())
        text->setTextCursor(text->cursorForPosition(pressed));
}

static void deselect(const QObject *viewport, const QMouseEvent &press) {
    if (press.button() != Qt::LeftButton || press.modifiers() == Qt::ShiftModifier)
        return;
    deselect<QTextEdit>(viewport->parent(), press.position().toPoint());
    deselect<QPlainTextEdit>(viewport->parent(), press.position().toPoint());
}

static void openMenu(const QAbstractSpinBox &number, const QPoint &place) {
    QMenu *menu = number.findChild<QLineEdit *>()->createStandardContextMenu();
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->popup(place);
}

// ---

static bool isInDropDown(const QWidget *widget) {
    return isDropDown(widget->window()) && qobject_cast<const QAbstractItemView *>(widget->parentWidget());
}

// On Wayland, the desktop moves a drop-down list that would leave the screen, and Qt isn't told. The list may
// then open right under the pointer. The press that has opened it must not choose what lies there when it
// ends; only a pointer that was moved within the list chooses.
static bool endsOpeningPress(const QEvent &event) {
    static bool isOpening = false;
    static std::optional<QPointF> start;
    switch (event.type()) {
    case QEvent::Show:
        isOpening = true;
        start.reset();
        return false;
    case QEvent::MouseButtonPress:
        isOpening = false;
        return false;
    case QEvent::MouseMove: {
        const QPointF place = static_cast<const QMouseEvent &>(event).position();
        if ((place - start.value_or(place)).manhattanLength() >= QApplication::startDragDistance())
            isOpening = false;
        start = start.value_or(place);
        return false;
    }
    case QEvent::MouseButtonRelease:
        return std::exchange(isOpening, false);
    default:
        return false;
    }
}

void ThemeStyle::polish(QWidget *widget) {
    QProxyStyle::polish(widget);
    if (widget->focusPolicy() != Qt::NoFocus || qobject_cast<QMenu *>(widget) || isTextIn(widget) ||
        isInDropDown(widget))
        widget->installEventFilter(this);
    if (auto *list = qobject_cast<QAbstractItemView *>(widget))
        list->setDragEnabled(false);
    if (qobject_cast<QMenu *>(widget) || widget->inherits("QTipLabel") || isDropDown(widget))
        widget->setAttribute(Qt::WA_TranslucentBackground);
}

// A text field, a drop-down list and a number field share one box.
static void paintField(QPainter *painter, const QStyleOption *option, const QWidget *widget) {
    const bool focus = option->state & QStyle::State_HasFocus;
    const QColor line = !errorOf(widget).isEmpty() ? theme::danger : focus ? theme::accent : theme::outline;
    paintPanel(*painter, option->rect, theme::surface, theme::radius, line);
}

// In an open menu, a letter key selects the next entry that begins with that letter.
static bool seek(QMenu *menu, const QKeyEvent &key) {
    const QString letter = key.text();
    if (letter.isEmpty() || !letter[0].isLetterOrNumber() || key.modifiers() & ~Qt::ShiftModifier)
        return false;
    const QList<QAction *> entries = menu->actions();
    const qsizetype from = entries.indexOf(menu->activeAction()) + 1;
    for (qsizetype i = 0; i < entries.size(); ++i) {
        QAction *entry = entries[(from + i) % entries.size()];
        const bool canBe = entry->isVisible() && entry->isEnabled() && !entry->isSeparator();
        if (canBe && entry->text().remove('&').startsWith(letter, Qt::CaseInsensitive)) {
            menu->setActiveAction(entry);
            return true;
        }
    }
    return false;
}

static bool isEnter(const QEvent &event) {
    const int key = static_cast<const QKeyEvent &>(event).key();
    return key == Qt::Key_Return || key == Qt::Key_Enter;
}

static quint64 lastRelease = 0; // of Enter

// X11 tells of a key that is held down as if it were released and pressed again in the same millisecond. When
// the computer is busy, Qt takes some of these for new presses. The time tells nothing if a program has made
// up the press, or if a screen reader listens: then it is 0.
static bool isHeld(const QKeyEvent &key) {
    const bool hasTime = key.nativeScanCode() != 0 && key.timestamp() != 0;
    return key.isAutoRepeat() || (hasTime && key.timestamp() == lastRelease);
}

bool ThemeStyle::eventFilter(QObject *object, QEvent *event) {
    if (event->type() == QEvent::KeyRelease && isEnter(*event))
        lastRelease = static_cast<QKeyEvent *>(event)->timestamp();
    auto *widget = qobject_cast<QWidget *>(object);
    if (isInDropDown(widget) && endsOpeningPress(*event))
        return true;
    if (event->type() == QEvent::KeyPress && !isTextArea(widget)) {
        const auto &key = *static_cast<QKeyEvent *>(event);
        // Enter that is held down adds new lines to a text, but presses a control only once.
        if (isEnter(key) && isHeld(key))
            return true;
        auto *menu = qobject_cast<QMenu *>(object);
        return menu && seek(menu, key);
    }
    if (event->type() == QEvent::MouseButtonPress && isTextArea(widget->parentWidget()))
        deselect(object, *static_cast<QMouseEvent *>(event));
    if (const auto *number = qobject_cast<QAbstractSpinBox *>(object);
        number && event->type() == QEvent::ContextMenu) {
        openMenu(*number, static_cast<QContextMenuEvent *>(event)->globalPos());
        return true;
    }
    if (event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut) {
        // Once the keyboard was used, Qt would show the ring around each control that is clicked, too.
        if (static_cast<QFocusEvent *>(event)->reason() == Qt::MouseFocusReason)
            widget->window()->setAttribute(Qt::WA_KeyboardFocusChange, false);
        // When the focus changes, a text area repaints only its text. But its frame changes as well.
        if (isTextArea(widget))
            widget->update();
    }
    return QProxyStyle::eventFilter(object, event);
}

void ThemeStyle::drawPrimitive(PrimitiveElement element, const QStyleOption *option, QPainter *painter,
                               const QWidget *widget) const {
    painter->save();
    painter->setRenderHint(QPainter::Antialiasing);
    const auto down = QStyle::State_Sunken;
    const bool on = option->state & QStyle::State_On;
    switch (element) {
    case PE_IndicatorRadioButton: {
        const QRectF circle = option->rect.adjusted(1, 1, -1, -1);
        fade(painter, option);
        painter->setPen(QPen(on ? theme::accent : theme::outline, dp(4)));
        painter->setBrush(option->state & down ? theme::pressed : theme::surface);
        painter->drawEllipse(circle);
        if (on) {
            painter->setPen(Qt::NoPen);
            painter->setBrush(theme::accent);
            painter->drawEllipse(circle.center(), dp(dot), dp(dot));
        }
        break;
    }
    case PE_IndicatorCheckBox: {
        const bool filled = on || option->state & QStyle::State_NoChange;
        fade(painter, option);
        paintPanel(*painter, option->rect, filled ? theme::accent : theme::surface, theme::radiusSmall,
                   filled ? QColor(Qt::transparent) : theme::outline);
        if (filled)
            paintPicture(painter, on ? "check" : "minus", theme::textOnAccent,
                         centred({dp(tick), dp(tick)}, option->rect));
        break;
    }
    case PE_PanelLineEdit:
        fade(painter, option);
        if (const auto *frame = qstyleoption_cast<const QStyleOptionFrame *>(option);
            frame && frame->lineWidth > 0)
            paintField(painter, option, widget);
        break;
    case PE_FrameLineEdit:
        break;
    case PE_Frame:
        if (isTextArea(widget))
            paintField(painter, option, widget);
        else if (isDropDown(widget))
            paintPanel(*painter, option->rect, theme::surface, theme::radius, theme::pressed);
        break;
    case PE_PanelButtonCommand:
    case PE_PanelButtonTool: {
        fade(painter, option);
        const bool flat =
            element == PE_PanelButtonTool &&
            !(option->state & (QStyle::State_MouseOver | QStyle::State_Sunken | QStyle::State_On));
        paintPanel(*painter, option->rect,
                   flat                         ? QColor(Qt::transparent)
                   : option->state & down || on ? theme::pressed
                                                : theme::raised,
                   theme::radius);
        break;
    }
    case PE_FrameFocusRect: {
        // Rows of a grid always ask for this frame, and have no styleObject.
        const auto *owner = qobject_cast<const QWidget *>(option->styleObject);
        if (option->state & QStyle::State_KeyboardFocusChange &&
            (!owner || owner->window()->testAttribute(Qt::WA_KeyboardFocusChange)))
            paintFocus(*painter, option->rect, theme::radiusSmall);
        break;
    }
    case PE_PanelItemViewRow: // PE_PanelItemViewItem paints it
        break;
    case PE_PanelItemViewItem: {
        const bool chosen = option->state & QStyle::State_Selected;
        // After a finger has scrolled, Qt goes on believing that the mouse is over the row.
        const bool isPointed = theme::density() == theme::Density::Mouse || QGuiApplication::mouseButtons();
        if (chosen || (isPointed && option->state & QStyle::State_MouseOver))
            paintCell(*painter, option, chosen ? theme::pressed : theme::raised);
        break;
    }
    case PE_PanelMenu:
    case PE_PanelTipLabel:
        paintPanel(*painter, option->rect, theme::raised,
                   element == PE_PanelMenu ? theme::radius : theme::radiusSmall, theme::pressed);
        break;
    case PE_FrameMenu:
        break;
    default:
        painter->restore();
        QProxyStyle::drawPrimitive(element, option, painter, widget);
        return;
    }
    painter->restore();
}

void ThemeStyle::drawControl(ControlElement element, const QStyleOption *option, QPainter *painter,
                             const QWidget *widget) const {
    if (const auto *item = qstyleoption_cast<const QStyleOptionViewItem *>(option);
        item && element == CE_ItemViewItem) {
        QStyleOptionViewItem plain(*item);
        plain.palette.setBrush(QPalette::HighlightedText, item->palette.text());
        plain.state &= ~State_HasFocus;
        QProxyStyle::drawControl(element, &plain, painter, widget);
        if (showsKeyboardFocus(*option))
            paintFocus(*painter, option->rect, theme::radiusSmall);
        return;
    }
    if (const auto *button = qstyleoption_cast<const QStyleOptionButton *>(option);
        button && (element == CE_RadioButton || element == CE_CheckBox)) {
        // A tap anywhere in the row counts, so the whole row shows it.
        if (option->state & QStyle::State_Sunken)
            paintPanel(*painter, option->rect, theme::pressed, theme::radiusSmall);
        const bool radio = element == CE_RadioButton;
        QStyleOption box(*option);
        box.rect = subElementRect(radio ? SE_RadioButtonIndicator : SE_CheckBoxIndicator, option, widget);
        drawPrimitive(radio ? PE_IndicatorRadioButton : PE_IndicatorCheckBox, &box, painter, widget);
        const QRect place =
            subElementRect(radio ? SE_RadioButtonContents : SE_CheckBoxContents, option, widget);
        const QString text =
            option->fontMetrics.elidedText(button->text, Qt::ElideRight, place.width(), Qt::TextShowMnemonic);
        drawItemText(painter, place, Qt::AlignLeft | Qt::AlignVCenter | Qt::TextHideMnemonic, option->palette,
                     option->state & State_Enabled, text, QPalette::WindowText);
        if (showsKeyboardFocus(*option))
            paintFocus(*painter, option->rect, theme::radiusSmall);
        return;
    }
    if (const auto *item = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
        item && element == CE_MenuItem) {
        painter->save();
        fade(painter, option);
        if (item->menuItemType == QStyleOptionMenuItem::Separator) {
            painter->fillRect(option->rect.adjusted(dp(theme::gap), dp(theme::gapSmall), -dp(theme::gap),
                                                    -dp(theme::gapSmall)),
                              theme::pressed);
        } else {
            if (option->state & QStyle::State_Selected && option->state & QStyle::State_Enabled)
                paintPanel(*painter, option->rect, theme::pressed, theme::radiusSmall);
            const int side = dp(theme::iconSmall);
            const int gap = dp(theme::gap);
            QRect place = option->rect.adjusted(gap, 0, -gap, 0);
            if (item->menuHasCheckableItems || item->maxIconWidth > 0) {
                const QRect mark =
                    alignedRect(option->direction, Qt::AlignLeft | Qt::AlignVCenter, {side, side}, place);
                if (item->checked)
                    paintPicture(painter, "check", theme::accent, mark);
                else if (!item->icon.isNull())
                    item->icon.paint(painter, mark);
                place.setLeft(place.left() + side + gap);
            }
            const QStringList texts = item->text.split('\t');
            painter->setFont(item->font);
            painter->setPen(theme::text);
            painter->drawText(place,
                              Qt::AlignLeft | Qt::AlignVCenter | Qt::TextSingleLine | Qt::TextHideMnemonic,
                              texts.first());
            painter->setPen(theme::textMuted);
            if (item->menuItemType == QStyleOptionMenuItem::SubMenu)
                paintPicture(
                    painter, "chevron_right", theme::textMuted,
                    alignedRect(option->direction, Qt::AlignRight | Qt::AlignVCenter, {side, side}, place));
            else if (texts.size() > 1)
                painter->drawText(place, Qt::AlignRight | Qt::AlignVCenter, texts.last());
        }
        painter->restore();
        return;
    }
    if (const auto *item = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
        item && (element == CE_MenuBarItem || element == CE_MenuBarEmptyArea)) {
        const bool open = option->state & State_Selected;
        if (element == CE_MenuBarItem && open)
            paintPanel(*painter, option->rect, option->state & State_Sunken ? theme::pressed : theme::raised,
                       theme::radiusSmall);
        if (element == CE_MenuBarItem)
            drawItemText(painter, option->rect, Qt::AlignCenter | Qt::TextSingleLine | Qt::TextHideMnemonic,
                         option->palette, option->state & State_Enabled, item->text, QPalette::WindowText);
        return;
    }
    if (element == CE_Header || element == CE_HeaderEmptyArea) {
        paintHeader(painter, option);
        return;
    }
    if (const auto *bar = qstyleoption_cast<const QStyleOptionProgressBar *>(option)) {
        if (element == CE_ProgressBarGroove) {
            paintPanel(*painter, option->rect, theme::raised, theme::radius);
            return;
        }
        if (element == CE_ProgressBarContents) {
            const double range = std::max(1, bar->maximum - bar->minimum);
            QRectF done = option->rect;
            done.setWidth(done.width() * std::clamp((bar->progress - bar->minimum) / range, 0.0, 1.0));
            if (done.width() > 0)
                paintPanel(*painter, done, theme::accent, theme::radius);
            return;
        }
    }
    QProxyStyle::drawControl(element, option, painter, widget);
}

void ThemeStyle::drawComplexControl(ComplexControl control, const QStyleOptionComplex *option,
                                    QPainter *painter, const QWidget *widget) const {
    const auto part = [&](SubControl which) { return subControlRect(control, option, which, widget); };
    const bool held = option->state & QStyle::State_Sunken;
    painter->save();
    switch (control) {
    case CC_ScrollBar: {
        QRect handle = part(SC_ScrollBarSlider);
        const int thin = dp(scrollBar) / 4;
        handle.adjust(thin, thin, -thin, -thin);
        const bool near = held || option->state & QStyle::State_MouseOver;
        if (option->state & QStyle::State_Enabled)
            paintPanel(*painter, handle, near ? theme::outline : theme::pressed, theme::radius);
        break;
    }
    case CC_Slider: {
        const auto *slider = qstyleoption_cast<const QStyleOptionSlider *>(option);
        const bool flat = slider->orientation == Qt::Horizontal;
        const QRect handle = part(SC_SliderHandle);
        const int thick = dp(sliderGroove);
        const QRect groove = centred(flat ? QSize(option->rect.width() - handle.width(), thick)
                                          : QSize(thick, option->rect.height() - handle.height()),
                                     option->rect);
        QRect done = groove;
        if (!flat)
            done.setTop(handle.center().y());
        else if (slider->upsideDown)
            done.setLeft(handle.center().x());
        else
            done.setRight(handle.center().x());
        fade(painter, option);
        paintPanel(*painter, groove, theme::pressed, theme::radius);
        paintPanel(*painter, done, theme::accent, theme::radius);
        if (option->subControls & SC_SliderHandle) {
            const QRect knob = centred({dp(indicator), dp(indicator)}, handle);
            paintPanel(*painter, knob, theme::background, indicator);
            paintPanel(*painter, knob.adjusted(1, 1, -1, -1), held ? theme::accent : theme::text, indicator);
        }
        if (showsKeyboardFocus(*option))
            paintFocus(*painter, option->rect, theme::radiusSmall);
        break;
    }
    case CC_ComboBox: {
        fade(painter, option);
        paintField(painter, option, widget);
        paintPicture(painter, "chevron_down", theme::textMuted,
                     centred({dp(theme::iconSmall), dp(theme::iconSmall)}, part(SC_ComboBoxArrow)));
        break;
    }
    case CC_SpinBox: {
        const auto *spin = qstyleoption_cast<const QStyleOptionSpinBox *>(option);
        fade(painter, option);
        paintField(painter, option, widget);
        const auto step = [&](SubControl which, QAbstractSpinBox::StepEnabledFlag can, const QString &name) {
            const QRect place = part(which);
            if (held && spin->activeSubControls == which)
                paintPanel(*painter, place.adjusted(2, 2, -2, -2), theme::pressed, theme::radius);
            paintPicture(painter, name, spin->stepEnabled & can ? theme::text : theme::outline,
                         centred({dp(theme::iconSmall), dp(theme::iconSmall)}, place));
        };
        step(SC_SpinBoxDown, QAbstractSpinBox::StepDownEnabled, "minus");
        step(SC_SpinBoxUp, QAbstractSpinBox::StepUpEnabled, "plus");
        break;
    }
    default:
        QProxyStyle::drawComplexControl(control, option, painter, widget);
    }
    painter->restore();
}

QRect ThemeStyle::subElementRect(SubElement element, const QStyleOption *option,
                                 const QWidget *widget) const {
    const QRect whole = option->rect;
    const int side = dp(indicator);
    const int inset = dp(theme::gap);
    const auto visual = [&](const QRect &place) { return visualRect(option->direction, whole, place); };
    switch (element) {
    case SE_RadioButtonClickRect:
    case SE_RadioButtonLayoutItem:
    case SE_CheckBoxClickRect:
    case SE_CheckBoxLayoutItem:
        return whole;
    case SE_LineEditContents:
        return whole.adjusted(inset, 0, -inset, 0);
    case SE_RadioButtonIndicator:
    case SE_CheckBoxIndicator:
        return visual({whole.left() + inset, whole.center().y() - side / 2, side, side});
    case SE_RadioButtonContents:
    case SE_CheckBoxContents:
        return visual(whole.adjusted(2 * inset + side, 0, -inset, 0));
    default:
        return QProxyStyle::subElementRect(element, option, widget);
    }
}

QRect ThemeStyle::subControlRect(ComplexControl control, const QStyleOptionComplex *option, SubControl part,
                                 const QWidget *widget) const {
    const QRect whole = option->rect;
    if (const auto *bar = qstyleoption_cast<const QStyleOptionSlider *>(option);
        bar && control == CC_ScrollBar) {
        const bool flat = bar->orientation == Qt::Horizontal;
        const int length = flat ? whole.width() : whole.height();
        const int range = bar->maximum - bar->minimum;
        const int shown =
            range > 0 ? qint64(length) * bar->pageStep / std::max(1, range + bar->pageStep) : length;
        const int size = std::clamp(shown, std::min(length, dp(theme::touch / 2)), length);
        const int start = sliderPositionFromValue(bar->minimum, bar->maximum, bar->sliderPosition,
                                                  length - size, bar->upsideDown);
        const auto piece = [&](int from, int extent) {
            return flat ? QRect(whole.left() + from, whole.top(), extent, whole.height())
                        : QRect(whole.left(), whole.top() + from, whole.width(), extent);
        };
        switch (part) {
        case SC_ScrollBarSlider:
            return piece(start, size);
        case SC_ScrollBarSubPage:
            return piece(0, start);
        case SC_ScrollBarAddPage:
            return piece(start + size, length - start - size);
        case SC_ScrollBarGroove:
            return whole;
        default:
            return {};
        }
    }
    const int square = std::min(whole.height(), dp(theme::touch));
    const auto visual = [&](const QRect &place) { return visualRect(option->direction, whole, place); };
    if (control == CC_ComboBox) {
        switch (part) {
        case SC_ComboBoxArrow:
            return visual(whole.adjusted(whole.width() - square, 0, 0, 0));
        case SC_ComboBoxEditField:
            return visual(whole.adjusted(dp(theme::gap), 0, -square, 0));
        default:
            break;
        }
    }
    if (control == CC_SpinBox) {
        switch (part) {
        case SC_SpinBoxUp:
            return visual(whole.adjusted(whole.width() - square, 0, 0, 0));
        case SC_SpinBoxDown:
            return visual(whole.adjusted(whole.width() - 2 * square, 0, -square, 0));
        case SC_SpinBoxEditField:
            return visual(whole.adjusted(dp(theme::gap), 1, -2 * square, -1));
        default:
            break;
        }
    }
    return QProxyStyle::subControlRect(control, option, part, widget);
}

QSize ThemeStyle::sizeFromContents(ContentsType type, const QStyleOption *option, const QSize &size,
                                   const QWidget *widget) const {
    const int touch = dp(theme::touch);
    switch (type) {
    case CT_RadioButton:
    case CT_CheckBox:
        return {size.width() + dp(indicator + 3 * theme::gap), std::max(size.height(), touch)};
    case CT_LineEdit:
        return {size.width() + 2 * dp(theme::gap), std::max(size.height() + 2 * dp(theme::gap), touch)};
    case CT_ComboBox:
        return {size.width() + dp(theme::gap) + touch, touch};
    case CT_SpinBox:
        return {size.width() + 3 * dp(theme::gap) + 2 * touch, touch};
    case CT_PushButton:
        return {size.width() + 2 * dp(theme::margin), touch};
    case CT_ItemViewItem:
        return QProxyStyle::sizeFromContents(type, option, size, widget).expandedTo({0, dp(theme::row)});
    case CT_HeaderSection: {
        const auto *header = qstyleoption_cast<const QStyleOptionHeader *>(option);
        const int text = header ? theme::widthOf(header->text, theme::font(theme::Text::Caption)) : 0;
        return {text + 2 * dp(theme::gap) + dp(theme::iconSmall), dp(theme::row)};
    }
    case CT_MenuBarItem:
        return {size.width() + 2 * dp(theme::gap), touch};
    case CT_MenuItem: {
        const auto *item = qstyleoption_cast<const QStyleOptionMenuItem *>(option);
        if (item->menuItemType == QStyleOptionMenuItem::Separator)
            return {size.width(), 2 * dp(theme::gapSmall) + dp(theme::line)};
        return {size.width() + dp(4 * theme::gap + 2 * theme::iconSmall), dp(menuRow)};
    }
    default:
        return QProxyStyle::sizeFromContents(type, option, size, widget);
    }
}

int ThemeStyle::pixelMetric(PixelMetric metric, const QStyleOption *option, const QWidget *widget) const {
    switch (metric) {
    case PM_ScrollBarExtent:
        return dp(scrollBar);
    case PM_ScrollBarSliderMin:
        return dp(theme::touch / 2);
    case PM_IndicatorWidth:
    case PM_IndicatorHeight:
    case PM_ExclusiveIndicatorWidth:
    case PM_ExclusiveIndicatorHeight:
        return dp(indicator);
    case PM_SliderThickness:
    case PM_SliderControlThickness:
        return dp(theme::touch);
    case PM_SliderLength:
        return dp(indicator + 8);
    case PM_DefaultFrameWidth:
        return isTextArea(widget) || isDropDown(widget)            ? dp(12)
               : qobject_cast<const QAbstractScrollArea *>(widget) ? 0
                                                                   : dp(theme::line);
    case PM_FocusFrameHMargin:
        return dp(theme::gap);
    case PM_MenuPanelWidth:
        return 0;
    case PM_MenuHMargin:
    case PM_MenuVMargin:
        return dp(theme::gapSmall);
    case PM_ButtonShiftHorizontal:
    case PM_ButtonShiftVertical:
        return 0;
    case PM_LayoutHorizontalSpacing:
    case PM_LayoutVerticalSpacing:
        return dp(theme::gap);
    case PM_LayoutLeftMargin:
    case PM_LayoutTopMargin:
    case PM_LayoutRightMargin:
    case PM_LayoutBottomMargin:
        return dp(theme::margin);
    case PM_SmallIconSize:
    case PM_ButtonIconSize:
        return dp(theme::iconSmall);
    default:
        return QProxyStyle::pixelMetric(metric, option, widget);
    }
}

int ThemeStyle::styleHint(StyleHint hint, const QStyleOption *option, const QWidget *widget,
                          QStyleHintReturn *data) const {
    switch (hint) {
    case SH_Slider_AbsoluteSetButtons:
        return Qt::LeftButton; // a click into the bar moves the handle there
    case SH_ScrollBar_LeftClickAbsolutePosition:
    case SH_ScrollBar_ContextMenu: // the menu would run an event loop of its own
        return false;
    case SH_EtchDisabledText:
        return false;
    case SH_ComboBox_Popup:
        return false;
    case SH_ComboBox_PopupFrameStyle:
        return QFrame::StyledPanel;
    case SH_ItemView_ShowDecorationSelected:
        return true;
    case SH_UnderlineShortcut:
        return false;
    case SH_Menu_Scrollable:
        return true;
    case SH_Menu_SubMenuPopupDelay:
        return 200;
    default:
        return QProxyStyle::styleHint(hint, option, widget, data);
    }
}

} // namespace palvant
