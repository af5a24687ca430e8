#pragma once

#include "modules/resources/ResourceModel.h"

#include <QWidget>

namespace palvant::desktop {

// The files that are being uploaded to the room, each with its progress and a button to cancel it.
class UploadingResourcesView final : public QWidget {
    Q_OBJECT

public:
    UploadingResourcesView();

private:
    void follow();
    QWidget *createRow(const resources::UploadPointer &resource);

    const ObservableList<resources::UploadingResourceVO> &m_list;
    std::map<resources::UploadPointer, QWidget *> m_rows;
};

} // namespace palvant::desktop
