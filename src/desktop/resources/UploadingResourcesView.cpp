#include "desktop/resources/UploadingResourcesView.h"

#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/ResourceModule.h"
#include "platform/widgets/BlinkImage.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ButtonWithIcon.h"
#include "platform/widgets/desktop/ProgressBar.h"

namespace palvant::desktop {

using resources::UploadPointer;

UploadingResourcesView::UploadingResourcesView()
    : m_list(resources::ResourceModule::getInstance().model()->uploadingResourceList) {
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(dp(theme::gap), 0, dp(theme::gap), dp(theme::gap));
    column->setSpacing(dp(theme::gapSmall));
    connect(&m_list, &ObservableListBase::listChanged, this, &UploadingResourcesView::follow);
    follow();
}

void UploadingResourcesView::follow() {
    std::erase_if(m_rows, [this](const auto &row) {
        const bool isGone = !m_list.contains(row.first);
        if (isGone)
            row.second->deleteLater();
        return isGone;
    });
    for (const UploadPointer &resource : m_list) {
        QWidget *&row = m_rows[resource];
        if (!row)
            layout()->addWidget(row = createRow(resource));
    }
}

QWidget *UploadingResourcesView::createRow(const UploadPointer &resource) {
    auto *row = new QWidget;
    auto *uploadProgress = new ProgressBar(resource->name);
    auto *cancelButton = new ButtonWithIcon("close", text("resources", "btnCancelUpload"));
    auto *mark = new BlinkImage("busyIco");
    auto *state = new Label("caption");
    mark->setFixedSize(QSize(1, 1) * state->sizeHint().height());
    auto *words = new QHBoxLayout;
    words->setSpacing(dp(theme::gapSmall));
    words->addWidget(mark);
    words->addWidget(state, 1);
    auto *grid = new QGridLayout(row);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setVerticalSpacing(0);
    grid->addWidget(new Label({}, resource->name), 0, 0);
    grid->addWidget(uploadProgress, 1, 0);
    grid->addLayout(words, 2, 0);
    grid->addWidget(cancelButton, 0, 1, 3, 1);
    const auto tell = [=, resource = resource.get()] {
        const int percent = int(uploadProgress->percent());
        const bool isOnItsWay = percent > 0 && !resource->converting;
        state->setText(isOnItsWay             ? QString::number(percent) + '%'
                       : resource->converting ? text("resources", "labelProcessing")
                                              : text("resources", "labelWaiting"));
        mark->setVisible(!isOnItsWay);
        mark->setAnimate(!isOnItsWay);
    };
    connect(resource->fileRef.get(), &FileReference::progress, uploadProgress,
            [uploadProgress, tell](qint64 sent, qint64 total) {
                uploadProgress->setProgress(double(sent), double(total));
                tell();
            });
    connect(resource.get(), &Record::fieldChanged, uploadProgress, tell);
    tell();
    connect(cancelButton, &QAbstractButton::clicked, this, [resource = std::weak_ptr(resource)] {
        if (const UploadPointer upload = resource.lock()) // null at the second click of a double click
            PVAPI::resourceUploadedCanceled(upload);
    });
    return row;
}

} // namespace palvant::desktop
