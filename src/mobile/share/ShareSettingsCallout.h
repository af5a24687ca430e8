#pragma once

#include "lib/records/ObservableList.h"
#include "mobile/share/Callout.h"
#include "modules/resources/model/ResourceVO.h"

namespace palvant {
class ViewStackEX;
}

namespace palvant::mobile {

// What a participant may do with the shared content: go to another area, open a file or a link, and close
// what is shown.
class ShareSettingsCallout final : public Callout {
    Q_OBJECT

public:
    using ResourcePointer = std::shared_ptr<resources::ResourceVO>;

    explicit ShareSettingsCallout(QWidget *anchor);

signals:
    void areaChosen(const QString &areaId);
    void resourceChosen(const palvant::mobile::ShareSettingsCallout::ResourcePointer &resource);
    void closeChosen();

private:
    QWidget *mainGroup();
    // The back button leads to the main group.
    QWidget *listPage(const QString &title, ObservableListBase &entries,
                      const std::function<void(int row)> &chosen);

    ViewStackEX *const m_pages;
    ObservableList<resources::ResourceVO> m_resources; // the list as it was when the callout opened
};

} // namespace palvant::mobile
