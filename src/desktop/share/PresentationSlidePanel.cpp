#include "desktop/share/PresentationSlidePanel.h"

#include "desktop/WidthChanger.h"
#include "lib/texts/Resource.h"
#include "modules/permissions/AccessRules.h"
#include "modules/share/ShareFacade.h"
#include "platform/media/PagePainter.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/ThemeStyle.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"

#include <QCheckBox>
#include <QListView>
#include <QStringListModel>
#include <QStyledItemDelegate>

namespace palvant::desktop {

using permissions::PermissionVO;

static constexpr int panelWidth = 400, leastWidth = 300, greatestWidth = 800;
static constexpr double tallest = 1.4; // the greatest height of a preview, as a multiple of its width

// --- The list

// Paints only the previews that are in sight.
class PresentationSlidePanel::Slides final : public QListView {
public:
    Slides() {
        setModel(&m_titles);
        setItemDelegate(new Slide(*this));
        setFrameShape(NoFrame);
        setEditTriggers(NoEditTriggers);
        setUniformItemSizes(true);
        setVerticalScrollMode(ScrollPerPixel);
        setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        setMouseTracking(true);
    }

    void setPages(const std::shared_ptr<const media::Pages> &pages) {
        m_pages = pages;
        m_painter = std::make_unique<media::PagePainter>(pages);
        connect(m_painter.get(), &media::PagePainter::painted, viewport(), [this] { viewport()->update(); });
        QStringList titles;
        for (int page = 1; page <= pages->count(); ++page)
            titles << text("share", "labelSlide") + ' ' + QString::number(page);
        m_titles.setStringList(titles);
    }
    void setPreviews(bool hasPreviews) {
        m_hasPreviews = hasPreviews;
        scheduleDelayedItemsLayout();
    }

protected:
    // The arrows choose a page, as a click does. All other keys are for the document.
    void keyPressEvent(QKeyEvent *event) override {
        if (!QList<int>{Qt::Key_Up, Qt::Key_Down, Qt::Key_Home, Qt::Key_End}.contains(event->key()))
            return event->ignore();
        const QModelIndex before = currentIndex();
        QListView::keyPressEvent(event);
        if (currentIndex() != before)
            emit activated(currentIndex());
    }
    void resizeEvent(QResizeEvent *event) override {
        QListView::resizeEvent(event);
        doItemsLayout(); // the previews are as wide as the list
        scrollTo(currentIndex());
    }
    void paintEvent(QPaintEvent *event) override {
        QList<media::PagePainter::Picture> wanted;
        const QModelIndex last = indexAt(viewport()->rect().bottomLeft());
        for (int page = std::max(0, indexAt({}).row()); m_hasPreviews && page < m_titles.rowCount(); ++page) {
            const QSize size = previewOf(page);
            wanted.append({page, size, QRect({}, size)});
            if (page == last.row())
                break;
        }
        if (m_painter)
            m_painter->want(wanted);
        QListView::paintEvent(event);
    }

private:
    class Slide final : public QStyledItemDelegate {
    public:
        explicit Slide(Slides &list) : QStyledItemDelegate(&list), m_list(list) {}

        QSize sizeHint(const QStyleOptionViewItem &, const QModelIndex &) const override {
            return {0, dp(theme::row) + (m_list.m_hasPreviews ? m_list.room().height() : 0)};
        }
        void paint(QPainter *painter, const QStyleOptionViewItem &option,
                   const QModelIndex &index) const override {
            painter->save();
            painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
            const bool isSelected = option.state & QStyle::State_Selected;
            if (isSelected || option.state & QStyle::State_MouseOver)
                paintPanel(*painter, option.rect, isSelected ? theme::accentSurface : theme::over,
                           theme::radiusSmall);
            QRect line = option.rect.adjusted(dp(theme::gap), 0, -dp(theme::gap), 0);
            if (m_list.m_hasPreviews) {
                const QSize size = m_list.previewOf(index.row()) / painter->device()->devicePixelRatioF();
                const QRect room(option.rect.topLeft() + QPoint(dp(theme::gap), dp(theme::gapSmall)),
                                 m_list.room());
                const QRect place = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size, room);
                painter->fillRect(place, Qt::white);
                for (const auto &picture : m_list.m_painter->picturesOf(index.row()))
                    painter->drawImage(place, picture.image);
                line.setTop(room.bottom());
            }
            painter->setPen(isSelected ? theme::text : theme::textMuted);
            painter->drawText(line, Qt::AlignLeft | Qt::AlignVCenter, index.data().toString());
            painter->restore();
            if (showsKeyboardFocus(option))
                paintFocus(*painter, option.rect, theme::radiusSmall);
        }

    private:
        Slides &m_list;
    };

    // The room for each preview, in the proportions of the first page. Other pages are shown in the middle of
    // it. The scroll bar's place stays free while it is hidden. Otherwise the previews would become larger
    // without it, and the scroll bar would be needed again.
    QSize room() const {
        const int width =
            contentsRect().width() - style()->pixelMetric(QStyle::PM_ScrollBarExtent) - 2 * dp(theme::gap);
        const QSizeF first = m_pages ? m_pages->sizeOf(0) : QSizeF();
        return {width, first.isEmpty() ? 0 : int(width * std::min(tallest, first.height() / first.width()))};
    }
    // In pixels of the screen.
    QSize previewOf(int page) const {
        return (m_pages->sizeOf(page).scaled(room(), Qt::KeepAspectRatio) * devicePixelRatioF()).toSize();
    }

    std::shared_ptr<const media::Pages> m_pages;
    std::unique_ptr<media::PagePainter> m_painter;
    QStringListModel m_titles;
    bool m_hasPreviews = true;
};

// --- The panel

PresentationSlidePanel::PresentationSlidePanel(std::shared_ptr<share::DocumentShareArea> area)
    : Panel("bar"), m_area(std::move(area)), slidesList(new Slides) {
    auto *closeIco = new ButtonWithIcon("close", text("share", "tipCloseSlides"));
    auto *modeCheckBox = new QCheckBox(text("share", "labelPreviews"));
    setFixedWidth(m_area->slidesWidth > 0 ? m_area->slidesWidth : dp(panelWidth));
    slidesList->setAccessibleName(text("share", "labelSlides"));
    modeCheckBox->setChecked(true);
    auto *header = new QHBoxLayout;
    header->setContentsMargins(dp(theme::gap), 0, 0, 0);
    header->addWidget(new Label("strong", text("share", "labelSlides")), 1);
    header->addWidget(closeIco);
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(0);
    auto *column = new QVBoxLayout;
    row->addLayout(column, 1);
    row->addWidget(new WidthChanger(this, dp(leastWidth), dp(greatestWidth)));
    column->addLayout(header);
    column->addWidget(slidesList, 1);
    column->addWidget(modeCheckBox);

    connect(closeIco, &QAbstractButton::clicked, this, [this] { m_area->isShowSlides = false; });
    connect(modeCheckBox, &QAbstractButton::toggled, this, [this](bool hasPreviews) {
        slidesList->setPreviews(hasPreviews);
        showPage();
    });
    const auto choose = [this](const QModelIndex &page) {
        if (permissions::isAllowed({PermissionVO::SHARE_CONTENT_SHARING}))
            PVAPI::shareSetPageOnServer(m_area->id, page.row());
        showPage(); // if the participant may not turn the page, the present one is marked again
    };
    connect(slidesList, &QAbstractItemView::clicked, this, choose);
    connect(slidesList, &QAbstractItemView::activated, this, choose);
    connect(m_area.get(), &Record::fieldChanged, this, [this](const QString &field) {
        if (field == m_area->nextPage.name() || field == m_area->isShowSlides.name())
            showPage();
    });
}

void PresentationSlidePanel::resizeEvent(QResizeEvent *) {
    m_area->slidesWidth = width();
}

void PresentationSlidePanel::setPages(const std::shared_ptr<const media::Pages> &pages) {
    slidesList->setPages(pages);
    showPage();
}

void PresentationSlidePanel::showPage() {
    slidesList->setCurrentIndex(slidesList->model()->index(m_area->nextPage(), 0));
}

} // namespace palvant::desktop
