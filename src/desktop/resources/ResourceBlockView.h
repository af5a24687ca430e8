#pragma once

#include <QWidget>

namespace palvant::resources {
class UploadingResourceEvent;
}

namespace palvant::desktop {

// The panel with the room's files and links, at the right edge of the window. Its left edge can be dragged.
class ResourceBlockView final : public QWidget {
    Q_OBJECT

public:
    ResourceBlockView();

    // Whether the panel is open. This is remembered for the next start.
    static bool isOpened();
    static void setOpened(bool isOpened);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    void build();
    void uploadFailed(const resources::UploadingResourceEvent &event);
};

} // namespace palvant::desktop
