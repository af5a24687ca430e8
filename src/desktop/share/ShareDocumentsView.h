#pragma once

#include "modules/share/model/DocumentShareArea.h"

#include <QBoxLayout>

namespace palvant::desktop {

// The view for an area's document, whenever the room lists that, or shows another one under the same id. What
// is hidden only those see who may share content.
class ShareDocumentsView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareDocumentsView(std::shared_ptr<share::DocumentShareArea> area);

private:
    // What decides which view there is.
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
