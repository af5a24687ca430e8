#include "desktop/share/ShareUploadingView.h"

#include "lib/texts/Resource.h"
#include "modules/resources/ResourceFacade.h"
#include "modules/resources/model/UploadingResourceVO.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/desktop/ProgressBar.h"

#include <QBoxLayout>

namespace palvant::desktop {

static constexpr int widest = 800;

ShareUploadingView::ShareUploadingView(const std::shared_ptr<share::UploadShareArea> &area) {
    const auto uploadingResource = ModelsFacade::getUploadingResourceByUid(area->uploadingResourceUid);
    const QString notice = text("mobile", "areaIsUploaded");
    auto *uploadProgress = new ProgressBar(notice);
    uploadProgress->setMaximumWidth(dp(widest));
    uploadProgress->setLabel("%3%%");
    auto *cancelButton = new Button("greyButton", text("resources", "btnCancelUpload"));
    auto *column = new QVBoxLayout(this);
    const int margin = dp(theme::margin);
    column->setContentsMargins(margin, margin, margin, margin);
    column->setSpacing(dp(theme::gap));
    column->addStretch();
    for (const auto &[style, line] :
         {std::pair("strong", uploadingResource ? uploadingResource->name() : QString()),
          {"muted", notice}}) {
        auto *label = new Label(style, line);
        label->setAlignment(Qt::AlignCenter);
        column->addWidget(label);
        label->setHidden(line.isEmpty());
    }
    auto *row = new QHBoxLayout;
    row->addWidget(uploadProgress);
    column->addLayout(row);
    column->addWidget(cancelButton, 0, Qt::AlignCenter);
    cancelButton->setVisible(uploadingResource != nullptr);
    column->addStretch();
    if (!uploadingResource)
        return;
    connect(uploadingResource->fileRef.get(), &FileReference::progress, uploadProgress,
            [uploadProgress](qint64 sent, qint64 total) {
                uploadProgress->setProgress(double(sent), double(total));
            });
    connect(cancelButton, &QAbstractButton::clicked, this,
            [uploadingResource] { PVAPI::resourceUploadedCanceled(uploadingResource); });
}

} // namespace palvant::desktop
