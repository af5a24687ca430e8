#pragma once

#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant::share {

// How a document lies in its view.
struct ShareModuleConst {
    static inline const QString FIT_AUTO = "auto"; // as its kind does it
    static inline const QString FIT_PAGE = "page"; // all of the page shows
    static inline const QString FIT_WIDTH = "width";
    static inline const QString FIT_CUSTOM = "custom"; // as `scale` says
};

// A document, a presentation or a picture. Each page has a block of its own to draw on, whose id is the
// page's number; it comes with the first look at the page.
class DocumentShareArea final : public WhiteBoardShareArea {
public:
    DocumentShareArea();

    Field<QString> resource{this, "resource"};   // its id
    Field<int> currentPage{this, "currentPage"}; // from 0 on
    Field<bool> hidden{this, "hidden"};          // from those who may not share content

    // How the participant sees it. None of it travels.
    Field<QString> fitType{this, "fitType", ShareModuleConst::FIT_AUTO};
    Field<double> scale{this, "scale", 100}; // in percent
    Field<bool> drag{this, "drag", true};    // moves the page, and draws nothing
    Field<bool> isShowSlides{this, "isShowSlides"};
    Field<int> slidesWidth{this, "slidesWidth"}; // of their list, in pixels; 0 until it was shown
    Field<int> totalPages{this, "totalPages"}; // 0 until a view has loaded it
    // To which the participant has turned and the room has not yet, in their order.
    Field<QList<int>> askedPages{this, "askedPages"};

    // The page from which the participant turns on.
    int nextPage() const { return askedPages->isEmpty() ? currentPage : askedPages->last(); }
    // The room has turned there.
    void turnTo(int page);

    void update(const AbstractShareArea &other) override;
    void write(ParamsReader &out) const override;
    void read(ParamsReader &in) override;

protected:
    void copyParameters(AbstractShareArea &copy) const override;
    void changed(const QString &field) override;
    QString ownLabel() const override;

private:
    void showPage();

    resources::ResourceWatch m_document;
};

} // namespace palvant::share
