#pragma once

#include "modules/share/model/DocumentShareArea.h"

#include <QBoxLayout>

namespace palvant::desktop {

// The view for an area's document. It is made as soon as the server has sent the document, and made anew when
// the document changes. Only participants who may share content see a hidden document.
class ShareDocumentsView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareDocumentsView(std::shared_ptr<share::DocumentShareArea> area);

private:
    // The values that decide which view is made.
    struct Shown {
        QString type, path;
        bool isHidden = false;
        bool operator==(const Shown &) const = default;
    };

    void follow();
    QWidget *getView() const;

    const std::shared_ptr<share::DocumentShareArea> m_area;
    resources::ResourceWatch m_resource;
    Shown m_shown;
    QPointer<QWidget> m_view;
};

} // namespace palvant::desktop
