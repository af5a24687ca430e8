#pragma once

#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/WhiteBoardShareArea.h"

namespace palvant::share {

// How a document lies in its view.
struct ShareModuleConst {
    static inline const QString FIT_AUTO = "auto"; // depends on the kind of document
    static inline const QString FIT_PAGE = "page"; // the whole page can be seen
    static inline const QString FIT_WIDTH = "width";
    static inline const QString FIT_CUSTOM = "custom"; // `scale` says how large it is
};

// A document, a presentation or a picture. Each page has a block of its own to draw on, whose id is the
// page's number. The block is added when somebody turns to the page for the first time.
class DocumentShareArea final : public WhiteBoardShareArea {
public:
    DocumentShareArea();

    Field<QString> resource{this, "resource"};   // its id
    Field<int> currentPage{this, "currentPage"}; // from 0 on
    Field<bool> hidden{this, "hidden"};          // from participants who may not share content

    // How the participant sees the document. These fields aren't sent.
    Field<QString> fitType{this, "fitType", ShareModuleConst::FIT_AUTO};
    Field<double> scale{this, "scale", 100}; // in percent
    Field<bool> drag{this, "drag", true};    // the mouse moves the page and doesn't draw
    Field<bool> isShowSlides{this, "isShowSlides"};
    Field<int> slidesWidth{this, "slidesWidth"}; // of the list of slides, in pixels; 0 until it was shown
    Field<int> totalPages{this, "totalPages"};   // 0 until a view has loaded it
    // The page to which the participant has turned. The document follows when the whole room turns to it.
    UndoField<int> nextPage{this, "nextPage"};
    QStringList newBlocks; // the ids of those that the participant has asked for, until the server answers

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
