#pragma once

#include "modules/Participant.h"
#include "modules/chat/ChatModule.h"
#include "modules/conference/ConferenceModule.h"
#include "modules/controlpanel/ControlPanelModule.h"
#include "modules/permissions/PermissionsModule.h"
#include "modules/record/RecordModule.h"
#include "modules/resources/ResourceModule.h"
#include "modules/share/ShareFacade.h"
#include "modules/share/ShareModule.h"
#include "modules/userslist/UsersListModule.h"

namespace palvant::test {

// A participant who follows the shared content of a practice room.
struct ShareClient {
    explicit ShareClient(room::Room &room) : room(room) { enter(); }

    void enter() {
        participant.enter();
        QTRY_VERIFY(participant.notices.contains("Room"));
        room.forget();
    }

    // Waits until the client has received everything that the server has sent so far.
    void hear() {
        bool heard = false;
        room.clients().back()->call("share", "setMouse", {"", 0, 0}, [&](const QVariant &) { heard = true; });
        QVERIFY(room.waitUntil([&] { return heard; }));
    }
    // Waits until the server has received everything that the client has sent so far, and the client what the
    // server has sent then.
    void settle() {
        PVAPI::shareChangeAreaParameterOnServer("", "hidden", false);
        room.answer("share.setAreaHidden", true);
        QVERIFY(room.waitFor("share.setAreaHidden"));
        hear();
    }
    void call(const QString &command, const QVariantList &arguments) {
        room.call("share", command, arguments);
        hear();
    }
    // The commands that the server has received since the last call.
    QStringList asked() {
        settle();
        QStringList commands = room.commands();
        commands.removeAll("share.setAreaHidden");
        commands.removeAll("share.logOnServer");
        room.forget();
        return commands.replaceInStrings("share.", "");
    }

    // For each window, the labels of its areas, with a "*" after the selected one, and its own label.
    QString all() const {
        QStringList lines;
        for (const share::WindowPointer &window : model.shareWindowsList) {
            QStringList areas;
            for (const share::AreaPointer &area : window->shareAreasList)
                areas << area->label + (area->id == window->selectedAreaId ? "*" : "");
            lines << areas.join(", ") + " (" + window->label + ")";
        }
        return lines.join("; ");
    }
    template<class Kind = share::AbstractShareArea>
    std::shared_ptr<Kind> area(const QString &id) const {
        return std::dynamic_pointer_cast<Kind>(PVAPI::shareGetShareAreaById(id));
    }
    // The ids of the shapes on each layer of each page. The active layer has a "*".
    QString drawings(const QString &areaId) const {
        QStringList pages;
        for (const whiteboard::BlockPointer &block :
             area<share::WhiteBoardShareArea>(areaId)->whiteBoardBlocks) {
            QStringList layers;
            for (const whiteboard::LayerPointer &layer : block->layersList) {
                QStringList shapes;
                for (const whiteboard::ShapePointer &shape : layer->shapesList)
                    shapes << shape->id;
                layers << layer->id + (layer == block->activeLayer() ? "*" : "") + ":" + shapes.join(',');
            }
            pages << layers.join(' ');
        }
        return pages.join(" | ");
    }

    room::Room &room;
    Participant participant{room,
                            {ModulesNames::CONTROL_PANEL, ModulesNames::USERSLIST, ModulesNames::PERMISSIONS,
                             ModulesNames::SHARE, ModulesNames::RESOURCES}};
    share::ShareModule &share = participant.modules.share;
    share::ShareModel &model = *share.model();
};

} // namespace palvant::test
