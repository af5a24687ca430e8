#include "room/modules/Resources.h"

#include "room/Room.h"

namespace palvant::room {

Resources::Resources(Room &room) : Module(room, "resources") {
    on("getResourcesList", &Resources::getResourcesList);
    on("getResourceFileLimitations", &Resources::getResourceFileLimitations);
    on("updateResource", &Resources::updateResource);
    on("deleteResource", &Resources::deleteResource);
    on("convertResource", &Resources::convertResource);
    on("addLinkResource", &Resources::addLinkResource);
    keepSettings({{"allowUpload", "true"}});
    room.portal.actions["UploadResource"] = [this](const Portal::Request &request) {
        return upload(request);
    };
}

void Resources::add(const Resource &resource) {
    m_resources.push_back(resource);
    call("addResources", {values(std::vector{resource})});
}

// The portal receives the file, and then the meeting server tells everybody.
Portal::Reply Resources::upload(const Portal::Request &request) {
    const auto field = [&](const char *name) { return request.form.value(name); };
    const QString id = QString("file%1").arg(++m_lastId);
    const Person *person = m_room.usersList.find(field("userId"));
    m_room.portal.files["/files/" + id] = {.body = request.file, .type = "application/octet-stream"};
    add({.id = id,
         .isConvertible = true,
         .convertStatus = field("autoConvert") == "true" ? "converted" : "notConverted",
         .isShared = field("shared") == "true",
         .name = field("name"),
         .path = "files/" + id,
         .originalPath = "files/" + id + "?original=true",
         .size = int(request.file.size()),
         .type = "document",
         .userId = field("userId"),
         .userName = person ? person->name : "",
         .fileName = field("fileName")});
    call("processResourceUpload", {field("key"), false});
    return {.body = "0"};
}

std::vector<Resource> Resources::getResourcesList(Client &) {
    return m_resources;
}

FileLimits Resources::getResourceFileLimitations(Client &) {
    return {};
}

void Resources::updateResource(Client &, const Resource &changed) {
    resource(changed.id) = changed;
    call("updateResource", {values(changed)});
}

void Resources::deleteResource(Client &, const QString &id) {
    resource(id);
    std::erase_if(m_resources, [&](const Resource &resource) { return resource.id == id; });
    call("deleteResource", {id});
}

void Resources::convertResource(Client &client, const QString &id) {
    Resource converted = resource(id);
    converted.convertStatus = "converted";
    updateResource(client, converted);
}

void Resources::addLinkResource(Client &client, const QString &name, const QString &address, bool shared) {
    const Person *person = m_room.usersList.find(client.userId);
    add({.id = QString("link%1").arg(++m_lastId),
         .convertStatus = "converted",
         .isShared = shared,
         .name = name,
         .path = address,
         .originalPath = address,
         .type = "url",
         .userId = client.userId,
         .userName = person ? person->name : ""});
}

Resource &Resources::resource(const QString &id) {
    const auto found = std::ranges::find(m_resources, id, &Resource::id);
    if (found == m_resources.end())
        throw ArgumentError("no resource " + id);
    return *found;
}

} // namespace palvant::room
