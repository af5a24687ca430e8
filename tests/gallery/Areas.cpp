/*
 * Registers gallery pictures that show how the phone client's share view draws one selected area.
 * A Tab owns its modules, puts an area into a window of the share model and then creates the view;
 * a resource with the id "file" can follow and reaches the area through the resources model. A
 * static initializer enters the pictures for the file types in a table, combining each kind of
 * content with a loaded, a loading and a failed state. The remaining pictures need no resource and
 * are written out one by one.
 */
#include "gallery/Gallery.h"
#include "mobile/share/ShareView.h"
#include "modules/Modules.h"
#include "modules/share/model/BannerShareArea.h"
#include "modules/share/model/DocumentShareArea.h"
#include "room/Papers.h"
#include "room/Pictures.h"

#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryFile>
#include <QtTest>

using namespace palvant;
using namespace palvant::share;
using resources::ResourceVO;

namespace {

using MakeArea = AreaPointer (*)();

// The first tab of the phone client, in a room that shows an area.
class Tab final : public QWidget {
public:
    Tab(const gallery::Scene &scene, MakeArea make) {
        resize(scene.size);
        const AreaPointer area = make();
        const auto window = std::make_shared<ShareWindowVO>();
        window->shareAreasList.append(area);
        // The window refers to its selected area by id, so this must be the id of the area
        // appended above.
        window->selectedAreaId = area->id;
        m_modules.share.model()->addOrUpdateWindows({window});
        auto *cell = new QGridLayout(this);
        cell->setContentsMargins(0, 0, 0, 0);
        cell->addWidget(new mobile::ShareView);
    }

    // Adds the resource that the area shows.
    Tab *with(const QString &type, const QString &path) {
        const auto resource = std::make_shared<ResourceVO>();
        // document() and banner() put the same id into their areas; if the two differ, the area
        // finds no resource.
        resource->id = "file";
        resource->name = "Autumn meeting";
        resource->type = type;
        resource->path = path;
        m_modules.resources.model()->addResources({resource});
        return this;
    }
    // The file is a member because QTemporaryFile deletes the file on destruction, while the view
    // may read it later.
    Tab *with(const QString &type, const QByteArray &content) {
        m_file.open();
        m_file.write(content);
        // Without this the bytes could still sit in the buffer when the path is read.
        m_file.flush();
        return with(type, m_file.fileName());
    }
    // Of this file, less than a half arrives.
    Tab *withBeginning(const QString &type) {
        // No port is given, so the system picks a free one, which serverPort() reports below.
        m_server.listen(QHostAddress::LocalHost);
        connect(&m_server, &QTcpServer::newConnection, this, [this] {
            // The header promises 1000 bytes and 400 follow, so the progress stays at 400 / 1000 =
            // 40%.
            m_server.nextPendingConnection()->write("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n" +
                                                    QByteArray(400, ' '));
        });
        with(type, QString("http://127.0.0.1:%1/").arg(m_server.serverPort()));
        // The wait runs the event loop, which the server in this same thread needs in order to
        // answer. If the label does not appear in time, the picture is still made, after a
        // warning.
        const auto hasBegun = [this] {
            return std::ranges::any_of(findChildren<QLabel *>(),
                                       [](const QLabel *label) { return label->text() == "40%"; });
        };
        if (!QTest::qWaitFor(hasBegun))
            qWarning("nothing of the file arrives");
        return this;
    }

private:
    Modules m_modules;
    QTemporaryFile m_file;
    QTcpServer m_server;
};

AreaPointer document() {
    const auto area = std::make_shared<DocumentShareArea>();
    area->resource = "file";
    return area;
}

AreaPointer banner() {
    const auto area = std::make_shared<BannerShareArea>();
    area->resourceId = "file";
    area->text = "14 October, 6 pm";
    area->fontSize = 20;
    return area;
}

// Makes a picture for each type of file in each of its states.
const bool areRegistered = [] {
    const struct {
        const char *name;
        MakeArea area;
        QString type;
        // A function instead of the bytes, so that a file is generated when its picture is made
        // and not at program start.
        QByteArray (*content)();
    } kinds[] = {
        {"areaDocument", document, ResourceVO::DOCUMENT,
         [] {
             return room::document({{"Programme", "", "10:00   Welcome", "10:15   The year in figures"}});
         }},
        {"areaPresentation", document, ResourceVO::PRESENTATION_RAW, [] { return room::presentation(3); }},
        {"areaPicture", document, ResourceVO::IMAGE, [] { return room::slide(4); }},
        {"areaBanner", banner, ResourceVO::IMAGE, [] { return room::slide(2); }},
    };
    using gallery::Scene;
    for (const auto &[name, area, type, content] : kinds) {
        // Joins name and state into the key, for example "areaBanner" and "Loading" into
        // "areaBannerLoading".
        const auto add = [&](const char *state, gallery::Make make) {
            gallery::pictures()[QString(name) + state] = {std::move(make), theme::Density::Finger};
        };
        // Captures by copy, because these functions run after `kinds` is gone.
        add("", [=](const Scene &scene) { return (new Tab(scene, area))->with(type, content()); });
        add("Loading", [=](const Scene &scene) { return (new Tab(scene, area))->withBeginning(type); });
        add("Failed",
            [=](const Scene &scene) { return (new Tab(scene, area))->with(type, QByteArray("<html>")); });
    }
    return true;
}();

} // namespace

PICTURE(areaHidden) {
    return new Tab(scene, [] {
        const AreaPointer area = document();
        // The cast holds because document() creates a DocumentShareArea.
        static_cast<DocumentShareArea &>(*area).hidden = true;
        return area;
    });
}

PICTURE(areaToChoose) {
    return new Tab(scene, [] { return AreaPointer(new ChooseShareArea); });
}

PICTURE(areaWithoutView) {
    // The area names the resource "file", but with() is not called, so the model has no such
    // resource.
    return new Tab(scene, document);
}
