#include "modules/share/model/DocumentShareArea.h"

#include "core/PlayerType.h"

namespace palvant::share {

DocumentShareArea::DocumentShareArea() : WhiteBoardShareArea(ShareAreaTypes::DOCUMENT) {
    connect(&whiteBoardBlocks, &ObservableListBase::listChanged, this, &DocumentShareArea::showPage);
    connect(&m_document, &resources::ResourceWatch::changed, this, &DocumentShareArea::relabel);
}

void DocumentShareArea::changed(const QString &field) {
    WhiteBoardShareArea::changed(field);
    if (field == resource.name()) {
        m_document.watch(resource);
    } else if (field == currentPage.name()) {
        nextPage = currentPage;
        showPage();
    }
}

QString DocumentShareArea::ownLabel() const {
    return m_document.resource() ? m_document.resource()->name() : QString();
}

// Until the page has a block, the block of the page before stays.
void DocumentShareArea::showPage() {
    const QString page = QString::number(currentPage);
    if (getWhiteBoardBlockById(page))
        currentBlockId = page;
}

void DocumentShareArea::copyParameters(AbstractShareArea &copy) const {
    WhiteBoardShareArea::copyParameters(copy);
    auto &document = static_cast<DocumentShareArea &>(copy);
    document.resource = resource;
    document.currentPage = currentPage;
    document.fitType = fitType;
    document.hidden = hidden;
}

void DocumentShareArea::update(const AbstractShareArea &other) {
    const auto &document = static_cast<const DocumentShareArea &>(other);
    label = document.label;
    if (resource != document.resource)
        whiteBoardBlocks.clear(); // the drawings belong to the other file
    resource = document.resource;
    currentPage = document.currentPage;
    hidden = document.hidden;
    WhiteBoardShareArea::update(other);
}

void DocumentShareArea::write(ParamsReader &out) const {
    WhiteBoardShareArea::write(out);
    out.write(resource);
    out.write(currentPage);
    out.write(hidden);
}

void DocumentShareArea::read(ParamsReader &in) {
    WhiteBoardShareArea::read(in);
    in.read(resource);
    in.read(currentPage);
    in.read(hidden);
    if (PlayerType::isServerRecord())
        fitType = ShareModuleConst::FIT_PAGE;
}

} // namespace palvant::share
