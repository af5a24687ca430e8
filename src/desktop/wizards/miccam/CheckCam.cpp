#include "desktop/wizards/miccam/CheckCam.h"

#include "desktop/CameraPreview.h"
#include "lib/texts/Resource.h"
#include "platform/widgets/FormItem.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/desktop/DeviceLists.h"

namespace palvant::desktop {

static constexpr int previewHeight = 400;

CheckCam::CheckCam()
    : WizardStep(text("wizards", "titleCamera")),
      camList(new CamerasList(text("controlpanel", "labelCamera"))), camera_display(new CameraPreview),
      m_fault(new Label("errorTip")) {
    camList->setCurrentIndex(-1);
    camera_display->setFixedHeight(dp(previewHeight));
    m_fault->setWordWrap(true);
    m_fault->hide();
    explain(text("wizards", "explainCamera"));
    add(new FormItem(text("controlpanel", "labelCamera"), camList));
    add(m_fault);
    add(camera_display);
    connect(camList, &QComboBox::currentIndexChanged, this, [this](int index) {
        if (index >= 0)
            m_cameraName = camList->itemText(index);
        showCamera();
        emit changed();
    });
    connect(camera_display, &CameraPreview::failed, this, [this] {
        m_fault->setText(text("wizards", "cameraFault"));
        m_fault->show();
    });
}

void CheckCam::setValue(const QString &cameraName) {
    camList->setCurrentIndex(camList->findText(cameraName));
}

bool CheckCam::mayGoOn() const {
    return camList->currentIndex() >= 0;
}

void CheckCam::begin(bool) {
    m_isTesting = true;
    camList->setCurrentIndex(std::max(0, camList->findText(m_cameraName)));
    showCamera();
}

void CheckCam::end() {
    m_isTesting = false;
    showCamera();
}

void CheckCam::showCamera() {
    m_fault->hide();
    if (m_isTesting && mayGoOn())
        camera_display->open(m_cameraName);
    else
        camera_display->stop();
}

} // namespace palvant::desktop
