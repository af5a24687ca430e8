#pragma once

#include "modules/resources/ResourceWatch.h"
#include "modules/share/model/ShareWindowVO.h"

#include <QPointer>
#include <QWidget>

class QBoxLayout;

namespace palvant {
class Button;
class Label;
} // namespace palvant

namespace palvant::mobile {

class Callout;

// Shows what the room is looking at: the selected area of the first share window with content. Participants
// who may share content can select another area here, for everybody.
class ShareView final : public QWidget {
    Q_OBJECT

public:
    explicit ShareView(QWidget *parent = nullptr);
    ~ShareView() override;

    Label *const titleLabel;
    Label *const nothingShared;
    // The buttons for the pointer, for the page and for the settings. placeControls() puts them into the
    // given row, or else beside the title.
    QWidget *const controls;
    void placeControls(QBoxLayout *row = nullptr);

    // Whether nothing is shown, and the participant may not share anything either.
    bool isEmpty() const;
    // Whether the participant has chosen a drawing tool.
    bool isDrawing() const;
    void showTools(bool areShown);

signals:
    void changed();

protected:
    void resizeEvent(QResizeEvent *event) override;

private:
    // The values that decide which view is made.
    struct Shown {
        share::AreaPointer area;
        QString kind; // of the area, or of the resource in it
        QString path{};
        bool isHidden = false;
        bool operator==(const Shown &) const = default;
    };

    void chooseWindow();
    void follow();
    Shown choose();
    void setView();
    void placeTools();
    void showState();
    void choosePage();
    void openSettings();
    void openResource(const resources::ResourceVO &resource);
    void closeCallout();

    share::WindowPointer m_window;
    resources::ResourceWatch m_resource;
    QString m_resourceId;
    Shown m_shown;
    QPointer<QWidget> m_view;
    QPointer<QWidget> m_pointerButton;
    bool m_hasTools = true;
    QBoxLayout *const m_header;
    QWidget *const content;
    Button *const pagesCounter;
    Button *const shareSettings;
    QPointer<Callout> m_callout;
};

} // namespace palvant::mobile
