#include "desktop/resources/ResourceRows.h"

#include "desktop/resources/ResourceActions.h"
#include "desktop/resources/ResourseItemMenu.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/share/ShareFacade.h"
#include "platform/widgets/BlinkImage.h"
#include "platform/widgets/Picture.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/RowControls.h"

#include <QCheckBox>
#include <QStyledItemDelegate>

namespace palvant::desktop {

using permissions::allow;
using permissions::PermissionVO;
using resources::ResourcePointer;
using resources::ResourceVO;

namespace {

constexpr int rowHeight = 88;

ResourcePointer recordAt(const QModelIndex &row) {
    return std::static_pointer_cast<ResourceVO>(
        row.data(ObservableListBase::RecordRole).value<std::shared_ptr<Record>>());
}

QString iconOf(const ResourceVO &resource) {
    return resource.type == ResourceVO::URL     ? "link"
           : resource.type == ResourceVO::IMAGE ? "image"
           : resource.type == ResourceVO::VIDEO ? "cam"
                                                : "file";
}

class Row final : public QStyledItemDelegate {
public:
    // If there is a check box, each row draws a picture of it, ticked if everybody sees the resource. In the
    // row under the mouse, the real check box lies on top of the picture.
    Row(QObject *parent, std::function<bool(const QModelIndex &)> canOpen, const QCheckBox *box)
        : QStyledItemDelegate(parent), m_canOpen(std::move(canOpen)), m_box(box) {}

    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override {
        return {0, dp(rowHeight)};
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        const ResourcePointer resource = recordAt(index);
        const bool isOver = option.state & QStyle::State_MouseOver;
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        if (isOver || option.state & QStyle::State_Selected)
            paintPanel(*painter, option.rect, isOver ? theme::over : theme::accentSurface,
                       theme::radiusSmall);
        const int side = dp(theme::icon);
        const int gap = dp(theme::gap);
        const bool canOpen = m_canOpen(index);
        painter->drawPixmap(option.rect.left() + gap, option.rect.center().y() - side / 2,
                            picture(iconOf(*resource), canOpen ? theme::accent : theme::textMuted,
                                    {side, side}, painter->device()->devicePixelRatioF()));
        const QRect place = textPlace(option.rect);
        const auto write = [&](QFont font, const QColor &color, const QString &line, Qt::Alignment edge,
                               int indent = 0) {
            const QRect there = place.adjusted(indent, 0, 0, 0);
            painter->setFont(font);
            painter->setPen(color);
            painter->drawText(there, int(Qt::AlignLeft | edge) | Qt::TextSingleLine,
                              QFontMetrics(font).elidedText(line, Qt::ElideRight, there.width()));
        };
        QFont font = theme::font();
        font.setUnderline(canOpen && isOver);
        write(font, canOpen ? theme::text : theme::textMuted, resource->name, Qt::AlignTop);
        const auto *view = static_cast<const QAbstractItemView *>(option.widget);
        write(theme::font(theme::Text::Caption), theme::textMuted, resource->description(), Qt::AlignBottom,
              view->isPersistentEditorOpen(index) ? markPlace(option.rect).width() + dp(theme::gapSmall) : 0);
        painter->restore();
        if (m_box)
            paintBox(painter, option, resource->isShared);
        if (showsKeyboardFocus(option))
            paintFocus(*painter, option.rect, theme::radiusSmall);
    }

    // The mark in the row of a file that the server is converting.
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &) const override {
        auto *mark = new BlinkImage("busyIco", parent);
        mark->setAttribute(Qt::WA_TransparentForMouseEvents);
        mark->setAnimate(true);
        return mark;
    }
    void updateEditorGeometry(QWidget *mark, const QStyleOptionViewItem &option,
                              const QModelIndex &) const override {
        mark->setGeometry(markPlace(option.rect));
    }

private:
    QRect textPlace(const QRect &row) const {
        const int gap = dp(theme::gap);
        return row.adjusted(dp(theme::icon) + 2 * gap, dp(theme::gapSmall),
                            m_box ? -m_box->sizeHint().width() : -gap, -dp(theme::gapSmall));
    }
    // The mark stands below the name, before the description.
    QRect markPlace(const QRect &row) const {
        const int side = QFontMetrics(theme::font(theme::Text::Caption)).height();
        return {textPlace(row).bottomLeft() - QPoint(0, side - 1), QSize(side, side)};
    }

    void paintBox(QPainter *painter, const QStyleOptionViewItem &row, bool isChecked) const {
        QStyleOptionButton box;
        box.initFrom(m_box);
        box.state = QStyle::State_Enabled | (isChecked ? QStyle::State_On : QStyle::State_Off);
        box.rect = QRect({}, m_box->sizeHint());
        box.rect.moveCenter(row.rect.center());
        box.rect.moveRight(row.rect.right() - dp(theme::line));
        m_box->style()->drawControl(QStyle::CE_CheckBox, &box, painter, m_box);
    }

    const std::function<bool(const QModelIndex &)> m_canOpen;
    const QCheckBox *const m_box;
};

} // namespace

ResourceRows::ResourceRows(Kind kind, QAbstractItemModel *model, const QString &name)
    : m_kind(kind), m_shareCheckBox(isOfAll() ? new QCheckBox : nullptr) {
    setAccessibleName(name);
    setItemDelegate(new Row(
        this, [this](const QModelIndex &row) { return canOpen(row); }, m_shareCheckBox));
    setUniformItemSizes(true);
    setSelectionMode(isChoice() ? SingleSelection : NoSelection);
    setEditTriggers(NoEditTriggers);
    setFrameShape(NoFrame);
    setModel(model);
    addControls();
    connect(this, kind == Choice || kind == AllChoice ? &ResourceRows::clicked : &ResourceRows::doubleClicked,
            this, [this](const QModelIndex &row) { open(row, QCursor::pos()); });
    permissions::follow(this, {PermissionVO::SHARE_CONTENT_SHARING}, [this](bool canOpenFiles) {
        m_canOpenFiles = canOpenFiles;
        viewport()->update();
    });
}

void ResourceRows::addControls() {
    auto *controls = new RowControls(this);
    const auto addButton = [&](const QString &icon, const QString &tip, auto press) {
        auto *button = new ButtonWithIcon(icon, tip, nullptr, "smallButton");
        connect(button, &QAbstractButton::clicked, this, [this, controls, press] {
            if (const ResourcePointer resource = resourceAt(controls->row()))
                press(*resource);
        });
        controls->add(button);
        return button;
    };
    if (m_kind != Picture)
        allow(addButton("download", text("resources", "menuDownload"),
                        [this](const ResourceVO &resource) { downloadResource(resource, window()); }),
              {PermissionVO::RESOURECES_DOWNLOAD});
    if (isOfAll() || m_kind == Picture)
        addButton("refresh", text("resources", "menuConvert"), &convertResource);
    if (!isOfAll())
        return;
    auto *settings = new ButtonWithIcon("settings", text("resources", "labelMenu"), nullptr, "smallButton");
    controls->add(settings);
    connect(settings, &QAbstractButton::clicked, this, [this, controls, settings] {
        openMenu(controls->row(), settings->mapToGlobal(settings->rect().bottomLeft()));
    });
    m_shareCheckBox->setAccessibleName(text("resources", "labelShared"));
    m_shareCheckBox->setToolTip(text("resources", "labelShared"));
    controls->add(m_shareCheckBox);
    connect(controls, &RowControls::shown, m_shareCheckBox,
            [this](const QModelIndex &row) { m_shareCheckBox->setChecked(resourceAt(row)->isShared); });
    // The box shows the resource, and changes when the server has changed it. Whether the click has changed
    // the box already depends on what was painted meanwhile.
    connect(m_shareCheckBox, &QAbstractButton::clicked, this, [this, controls] {
        const ResourcePointer resource = resourceAt(controls->row());
        if (!resource)
            return;
        PVAPI::setResourceShared(resource->id, !resource->isShared);
        m_shareCheckBox->setChecked(resource->isShared);
    });
}

void ResourceRows::markBusy(int first, int last) {
    for (int row = first; isOfAll() && row <= last; ++row) {
        const QModelIndex index = model()->index(row, 0);
        const bool isBusy = recordAt(index)->convertStatus == ResourceVO::FILE_CONVERTING;
        if (isBusy && !isPersistentEditorOpen(index))
            openPersistentEditor(index);
        else if (!isBusy)
            closePersistentEditor(index);
    }
}

void ResourceRows::reset() {
    SteadyList::reset();
    if (model())
        markBusy(0, model()->rowCount() - 1);
}

void ResourceRows::dataChanged(const QModelIndex &first, const QModelIndex &last, const QList<int> &roles) {
    SteadyList::dataChanged(first, last, roles);
    markBusy(first.row(), last.row());
}

void ResourceRows::rowsInserted(const QModelIndex &parent, int first, int last) {
    SteadyList::rowsInserted(parent, first, last);
    markBusy(first, last);
    // If the participant has just added a file to choose it, it is selected already.
    for (int row = first; isChoice() && row <= last; ++row) {
        const QModelIndex index = model()->index(row, 0);
        if (recordAt(index)->userId == ModelsFacade::getOwnUserId())
            setCurrentIndex(index);
    }
}

ResourcePointer ResourceRows::resourceAt(const QModelIndex &row) const {
    return row.isValid() ? recordAt(row) : nullptr;
}

bool ResourceRows::canOpen(const QModelIndex &row) const {
    const ResourcePointer resource = resourceAt(row);
    return resource && resource->isViewable() && resource->convertStatus == ResourceVO::FILE_CONVERTED &&
           (m_canOpenFiles || isChoice());
}

void ResourceRows::open(const QModelIndex &row, const QPoint &globalPoint) {
    if (!canOpen(row))
        return;
    const ResourcePointer resource = resourceAt(row);
    if (isChoice())
        emit resourceSelected(resource);
    else
        PVAPI::shareResourceSelectFromBlock({resource->id}, globalPoint);
}

QPoint ResourceRows::middleOf(const QModelIndex &row) const {
    return viewport()->mapToGlobal(visualRect(row).center());
}

void ResourceRows::openMenu(const QModelIndex &row, const QPoint &globalPoint) {
    const ResourcePointer resource = resourceAt(row);
    if (!resource || m_kind == Picture)
        return;
    auto *menu = new ResourseItemMenu(resource, isOfAll(), this);
    if (std::ranges::any_of(menu->actions(), &QAction::isVisible))
        menu->popup(globalPoint);
    else
        delete menu;
}

// Enter opens the file. If a shared file can't be opened, Enter saves it.
void ResourceRows::keyPressEvent(QKeyEvent *event) {
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        return SteadyList::keyPressEvent(event);
    const ResourcePointer resource = resourceAt(currentIndex());
    if (m_kind == Shared && resource && !canOpen(currentIndex()) &&
        permissions::isAllowed({PermissionVO::RESOURECES_DOWNLOAD}))
        downloadResource(*resource, window());
    else
        open(currentIndex(), middleOf(currentIndex()));
}

void ResourceRows::contextMenuEvent(QContextMenuEvent *event) {
    const bool isByKey = event->reason() == QContextMenuEvent::Keyboard;
    const QModelIndex row = isByKey ? currentIndex() : indexAt(event->pos());
    openMenu(row, isByKey ? middleOf(row) : event->globalPos());
}

void ResourceRows::paintEvent(QPaintEvent *event) {
    SteadyList::paintEvent(event);
    if (model()->rowCount() > 0)
        return;
    QPainter painter(viewport());
    painter.setPen(theme::textMuted);
    painter.drawText(viewport()->rect(), Qt::AlignCenter, text("resources", "labelEmpty"));
}

} // namespace palvant::desktop
