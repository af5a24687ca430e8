#pragma once

#include "desktop/resources/ResourceRows.h"

class QCheckBox;

namespace palvant::desktop {

// The files and links that everybody sees, and a button that adds more. Administrators decide whether other
// participants may add some.
class SharedResourcesView final : public QWidget {
    Q_OBJECT

public:
    // The kind is ResourceRows::Shared or ResourceRows::Choice.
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
