#include "platform/rtmp/Server.h"

namespace palvant::rtmp {

Server::Server(QObject *parent) : QObject(parent) {}

Server::~Server() = default;

} // namespace palvant::rtmp
