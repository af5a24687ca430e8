#include "core/streams/IRecordNetStream.h"

#include "core/ModelsFacade.h"

namespace palvant {

void IRecordNetStream::createNS() {
    removeNS();
    netStreamField() = std::make_shared<NetStreamExtended>(ModelsFacade::getNetConnection());
}

void IRecordNetStream::removeNS() {
    if (const auto stream = netStreamField()()) {
        stream->close();
        stream->name = QString();
        netStreamField() = nullptr;
    }
}

} // namespace palvant
