#include "desktop/record/AboutRecordPopup.h"

#include "lib/texts/Resource.h"
#include "lib/utils/Utils.h"
#include "modules/record/RecordModule.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Label.h"
#include "platform/widgets/Scale.h"
#include "platform/widgets/Theme.h"
#include "platform/widgets/WebLink.h"

#include <QVBoxLayout>

namespace palvant::desktop {

using record::RecordInfo;

static constexpr int leastWidth = 360;

AboutRecordPopup::AboutRecordPopup() : PopupGroupExtended(text("replayPlayback", "about")) {
    const record::RecordInfoPointer model = record::RecordModule::getInstance().model()->recordInfo;
    auto *content = new QWidget;
    content->setMinimumWidth(leastWidth);
    auto *column = new QVBoxLayout(content);
    column->setContentsMargins(0, 0, dp(theme::gap), 0);
    column->setSpacing(0);
    // Adds a caption, and below it a value from the recording, which is kept up to date.
    const auto add = [&](const QString &name, const std::function<QString(const RecordInfo &)> &value) {
        column->addWidget(new Label("muted", name));
        auto *shown = new Label;
        shown->setWordWrap(true);
        column->addWidget(shown);
        column->addSpacing(dp(theme::gap));
        if (!model)
            return;
        const auto show = [=] { shown->setText(value(*model)); };
        show();
        connect(model.get(), &Record::fieldChanged, shown, show);
    };
    add(text("replayPlayback", "room"), [](const RecordInfo &info) { return info.scopeCaption(); });
    add(text("replayPlayback", "recorded"), [](const RecordInfo &info) {
        return Utils::dateToString(info.startDate, true) + " - " + Utils::dateToString(info.endDate, true);
    });
    add(text("replayPlayback", "duration"), [](const RecordInfo &info) {
        return Utils::timeToHMS(QDateTime::fromMSecsSinceEpoch(qint64(info.getDuration()), Qt::UTC));
    });
    column->addWidget(new Label("muted", text("replayPlayback", "more")));
    const QString address = text("replayPlayback", "labelURL");
    auto *link = new Button("borderlessButton", address);
    connect(link, &QAbstractButton::clicked, this, [address] { openWebLink(QUrl("http://" + address)); });
    column->addWidget(link, 0, Qt::AlignLeft);
    column->addWidget(new Label("caption", text("replayPlayback", "inBrowser")));
    setContent(content);
    setMainButton(link);
}

} // namespace palvant::desktop
