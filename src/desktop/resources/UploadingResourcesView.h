#pragma once

#include "modules/resources/ResourceModel.h"

#include <QWidget>

namespace palvant::desktop {

// The files on their way into the room, with how far each has come. Without any, there is nothing to see.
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
