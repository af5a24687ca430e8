#pragma once

#include "desktop/share/WhiteboardView.h"

class QLineEdit;
class QSpinBox;

namespace palvant {
class ButtonWithIcon;
class ToggleButtonWithIcon;
} // namespace palvant

namespace palvant::desktop {

// Says in what the kinds of documents differ.
struct DocumentKind {
    enum Size { Whole, Width, Original };
    struct Fit {
        QString type; // one of ShareModuleConst
        QString picture;
        const char *tip;
        Size size;
    };

    bool hasPages = false;
    bool hasSlides = false; // whether there is a list of slides
    bool zooms = false;     // if not, the whole page always fits into the window
    QList<Fit> fits = {};
    QString firstFit = {};  // if null, the area keeps its last one
    bool namesPage = false; // whether the name of a saved picture contains the page number

    // Returns nullptr for a resource that isn't a document.
    static const DocumentKind *of(const QString &resourceType);
};

// A document, a presentation or a picture. If a participant turns the page or hides the document, this is so
// for everybody. The zoom is everybody's own.
class DocumentView final : public WhiteboardView {
    Q_OBJECT

public:
    DocumentView(const std::shared_ptr<share::DocumentShareArea> &area, const resources::ResourceVO &resource,
                 const DocumentKind &kind);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    QString pictureName() const override;

private:
    void addPageControls();
    void addZoomControls();
    void addHideControl();
    void follow(const QString &field);
    void showState();
    void fit();
    void zoomTo(double percent);
    void zoomAsTyped();

    const std::shared_ptr<share::DocumentShareArea> shareArea;
    const DocumentKind &m_kind;
    bool m_hasPage = false; // whether a page has been loaded
    QSpinBox *pageNumericStepper = nullptr;
    QLineEdit *scaleInput = nullptr;
    QList<ToggleButtonWithIcon *> m_fitButtons; // in the order of m_kind.fits
    ToggleButtonWithIcon *handCursorButton = nullptr;
    ButtonWithIcon *show_hide_button = nullptr;
};

} // namespace palvant::desktop
