#include "desktop/share/DesktopAreaView.h"

#include "core/PlayerType.h"
#include "desktop/BroadcastUtils.h"
#include "desktop/share/AddUserDesktop.h"
#include "desktop/share/ControlStrip.h"
#include "lib/texts/Resource.h"
#include "modules/conference/ConferenceFacade.h"
#include "modules/conference/ConferenceModel.h"
#include "modules/permissions/AccessRules.h"
#include "modules/personaldata/PersonalDataFacade.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/model/StreamDesktopShareArea.h"
#include "modules/share/views/ShareDesktopView.h"
#include "modules/share/views/ShareStreamDesktopView.h"

#include <QBoxLayout>

namespace palvant::desktop {

using permissions::PermissionVO;
using share::StreamDesktopShareArea;

DesktopAreaView::DesktopAreaView(std::shared_ptr<share::DesktopShareArea> area)
    : m_area(std::move(area)), group(new QWidget), control(new ControlStrip),
      userName(new Button("borderlessButton")),
      fitDesktopButton(control->addToggle("fit_page", "tipFitPage")),
      watchOwnDesktopButton(control->addToggle("eye", "tipWatchOwnDesktop")) {
    auto *whole = new QVBoxLayout(this);
    whole->setContentsMargins(0, 0, 0, 0);
    whole->addWidget(group);
    auto *column = new QVBoxLayout(group);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    if (const auto stream = std::dynamic_pointer_cast<StreamDesktopShareArea>(m_area)) {
        auto *view = new share::ShareStreamDesktopView(stream);
        auto *layers = new QGridLayout;
        layers->addWidget(view, 0, 0);
        layers->addWidget(createStreamInfo(stream), 0, 0, Qt::AlignTop | Qt::AlignLeft);
        column->addLayout(layers, 1);
        addFullScreen(view);
    } else {
        column->addWidget(new share::ShareDesktopView(m_area), 1);
    }
    column->addWidget(control);
    control->setHidden(PlayerType::isServerRecord());
    control->addStretch();
    control->add(userName);

    userName->setPicture("desk");
    userName->setToolTip(text("share", "tipChooseDesktop"));
    permissions::follow(this, {PermissionVO::SHARE_CONTENT_SHARING}, [this](bool mayChoose) {
        userName->setAttribute(Qt::WA_TransparentForMouseEvents, !mayChoose);
        userName->setFocusPolicy(mayChoose ? Qt::TabFocus : Qt::NoFocus);
    });
    connect(userName, &QAbstractButton::clicked, this, [this] { AddUserDesktop::showFor(m_area); });
    connect(fitDesktopButton, &QAbstractButton::clicked, this, [this] { m_area->fit = !m_area->fit; });
    connect(watchOwnDesktopButton, &QAbstractButton::clicked, this, [this](bool watch) {
        PVAPI::shareReceiveOwnTranslationOnServer(m_area->id, watch);
        refresh(); // the button changes only when the server has answered
    });
    connect(m_area.get(), &Record::fieldChanged, this, &DesktopAreaView::refresh);
    refresh();
}

QWidget *DesktopAreaView::createStreamInfo(const std::shared_ptr<StreamDesktopShareArea> &stream) {
    auto *info = new BroadcastUtils;
    const auto follow = [info, area = stream.get()] { info->setNetStream(area->netStream); };
    connect(stream.get(), &Record::fieldChanged, info, follow);
    follow();
    permissions::allow(info, {PVAPI::conferenceGetConferenceModel().showInfo});
    return info;
}

void DesktopAreaView::addFullScreen(const share::DesktopView *view) {
    auto *fullScreenButton = control->addToggle("full_screen_icon", "tipFullScreen");
    fullScreenButton->setPictures("full_screen_icon", "defull_screen_icon");
    connect(fullScreenButton, &QAbstractButton::clicked, &m_fullScreen, &FullScreen::setOn);
    connect(&m_fullScreen, &FullScreen::changed, fullScreenButton,
            [=, this, oldFit = true](bool isOn) mutable {
                fullScreenButton->setSelected(isOn);
                if (isOn)
                    oldFit = m_area->fit;
                m_area->fit = isOn || oldFit;
            });
    const auto follow = [=, this](bool isShown) {
        fullScreenButton->setVisible(isShown);
        if (!isShown)
            m_fullScreen.setOn(false);
    };
    connect(view, &share::DesktopView::desktopShown, fullScreenButton, follow);
    follow(view->isDesktopShown());
}

void DesktopAreaView::refresh() {
    const QString name =
        m_area->userName->isEmpty() ? text("share", "labelNotSelectedUser") : m_area->userName();
    userName->setText(name);
    fitDesktopButton->setSelected(m_area->fit);
    watchOwnDesktopButton->setVisible(m_area->userId() == ModelsFacade::getOwnUserId());
    watchOwnDesktopButton->setSelected(m_area->isBackTranslation);
}

} // namespace palvant::desktop
