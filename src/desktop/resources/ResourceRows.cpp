#include "desktop/resources/ResourceRows.h"

#include "desktop/resources/ResourceActions.h"
#include "desktop/resources/ResourseItemMenu.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/share/ShareFacade.h"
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

// Whose it is, how large, and whether the server is still busy with it.
QString detailsOf(const ResourceVO &resource) {
    QStringList details;
    if (resource.convertStatus == ResourceVO::FILE_CONVERTING)
        details << text("resources", "labelConverting");
    if (resource.type != ResourceVO::URL)
        details << resource.sizeFormated();
    details << resource.userName;
    details.removeAll({});
    return details.join(QStringLiteral(" · "));
}

class Row final : public QStyledItemDelegate {
public:
    Row(QObject *parent, std::function<bool(const QModelIndex &)> canOpen)
        : QStyledItemDelegate(parent), m_canOpen(std::move(canOpen)) {}

    QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override {
        return {0, dp(rowHeight)};
    }

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        const ResourcePointer resource = recordAt(index);
        const bool isOver = option.state & QStyle::State_MouseOver;
        painter->save();
        painter->setRenderHint(QPainter::Antialiasing);
        if (isOver)
            paintPanel(*painter, option.rect, theme::over, theme::radiusSmall);
        const int side = dp(theme::icon);
        const int gap = dp(theme::gap);
        const bool canOpen = m_canOpen(index);
        painter->drawPixmap(option.rect.left() + gap, option.rect.center().y() - side / 2,
                            picture(iconOf(*resource), canOpen ? theme::accent : theme::textMuted,
                                    {side, side}, painter->device()->devicePixelRatioF()));
        const QRect place =
            option.rect.adjusted(side + 2 * gap, dp(theme::gapSmall), -gap, -dp(theme::gapSmall));
        const auto write = [&](QFont font, const QColor &color, const QString &line, Qt::Alignment edge) {
            painter->setFont(font);
            painter->setPen(color);
            painter->drawText(place, int(Qt::AlignLeft | edge) | Qt::TextSingleLine,
                              QFontMetrics(font).elidedText(line, Qt::ElideRight, place.width()));
        };
        QFont font = theme::font();
        font.setUnderline(canOpen && isOver);
        write(font, canOpen ? theme::text : theme::textMuted, resource->name, Qt::AlignTop);
        write(theme::font(theme::Text::Caption), theme::textMuted, detailsOf(*resource), Qt::AlignBottom);
        painter->restore();
        if (showsKeyboardFocus(option))
            paintFocus(*painter, option.rect, theme::radiusSmall);
    }

private:
    const std::function<bool(const QModelIndex &)> m_canOpen;
};

} // namespace

ResourceRows::ResourceRows(Kind kind, QAbstractItemModel *model, const QString &name) : m_kind(kind) {
    setAccessibleName(name);
    setItemDelegate(new Row(this, [this](const QModelIndex &row) { return canOpen(row); }));
    setUniformItemSizes(true);
    setSelectionMode(NoSelection);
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
    auto *shareCheckBox = new QCheckBox;
    shareCheckBox->setAccessibleName(text("resources", "labelShared"));
    shareCheckBox->setToolTip(text("resources", "labelShared"));
    controls->add(shareCheckBox);
    connect(controls, &RowControls::shown, shareCheckBox, [this, shareCheckBox](const QModelIndex &row) {
        shareCheckBox->setChecked(resourceAt(row)->isShared);
    });
    // It follows the resource, which changes when the server says so.
    connect(shareCheckBox, &QAbstractButton::clicked, this, [this, controls, shareCheckBox] {
        const ResourcePointer resource = resourceAt(controls->row());
        if (!resource)
            return;
        shareCheckBox->setChecked(resource->isShared);
        const ResourcePointer changed = resource->clone();
        changed->isShared = !resource->isShared;
        PVAPI::updateResource(*changed);
    });
    auto *settings = new ButtonWithIcon("settings", text("resources", "labelMenu"), nullptr, "smallButton");
    controls->add(settings);
    connect(settings, &QAbstractButton::clicked, this, [this, controls, settings] {
        openMenu(controls->row(), settings->mapToGlobal(settings->rect().bottomLeft()));
    });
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
    if (resource && isOfAll())
        (new ResourseItemMenu(resource, this))->popup(globalPoint);
}

// Where there is no menu to save a file by, Enter does that.
void ResourceRows::keyPressEvent(QKeyEvent *event) {
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        return SteadyList::keyPressEvent(event);
    const ResourcePointer resource = resourceAt(currentIndex());
    if (m_kind == Shared && !m_canOpenFiles && resource &&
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
