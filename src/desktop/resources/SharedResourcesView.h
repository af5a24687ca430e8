#pragma once

#include "desktop/resources/ResourceRows.h"

class QCheckBox;

namespace palvant::desktop {

// The files and links that everybody sees, with what adds more. Administrators say whether everybody may.
class SharedResourcesView final : public QWidget {
    Q_OBJECT

public:
    // One of them can be chosen, or they are only looked at.
    explicit SharedResourcesView(ResourceRows::Kind kind);

signals:
    void resourceSelected(const palvant::resources::ResourcePointer &resource);

private:
    QWidget *createAddButton();
    void toggleUpload();

    resources::ResourceModel &m_model;
    QCheckBox *const allowUpload;
};

} // namespace palvant::desktop
