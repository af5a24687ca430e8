#include "platform/rtmp/Connection.h"

namespace palvant::rtmp {

Connection::Connection(QObject *parent) : QObject(parent) {}

Connection::~Connection() = default;

} // namespace palvant::rtmp
