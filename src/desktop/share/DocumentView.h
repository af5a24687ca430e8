#pragma once

#include "desktop/share/WhiteboardView.h"

class QLineEdit;
class QSpinBox;

namespace palvant {
class ButtonWithIcon;
class ToggleButtonWithIcon;
} // namespace palvant

namespace palvant::desktop {

// What the kinds of documents do not have in common.
struct DocumentKind {
    enum Size { Whole, Width, Original };
    struct Fit {
        QString type; // as the area names it
        QString picture;
        const char *tip;
        Size size;
    };

    bool hasPages = false;
    bool hasSlides = false; // a list of them
    bool zooms = false;     // otherwise it fills its window
    QList<Fit> fits = {};
    QString firstFit = {};  // null: as it was left
    bool namesPage = false; // in the name of a saved picture

    // nullptr for resources that are no documents.
    static const DocumentKind *of(const QString &resourceType);
};

// A document, a presentation or a picture. The room turns its pages and hides it; each participant sees it as
// large as they like.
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
    bool m_hasPage = false; // something has been loaded
    QSpinBox *pageNumericStepper = nullptr;
    QLineEdit *scaleInput = nullptr;
    QList<ToggleButtonWithIcon *> m_fitButtons; // as in the table
    ToggleButtonWithIcon *handCursorButton = nullptr;
    ButtonWithIcon *show_hide_button = nullptr;
};

} // namespace palvant::desktop
