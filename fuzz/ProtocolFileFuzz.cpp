// The protocol description file. If it is valid, an entity message is decoded with it.
#include "client/net/NetWorkProtocolParser.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    engine::Log::echo = false;
    client::NetWorkProtocolParser parser;
    try {
        parser.Use(client::NetWorkProtocolInfo::CreateNetWorkProtocolInfo({data, size}));
        client::NetPacket packet;
        packet.BeginWrite_Test();
        for (int i = 0; i < 400; ++i) packet.WriteByte(uint8_t(i % 7));
        packet.BeginRead_Test(0, 2);
        parser.ParseAttr(0, 2, packet);
    } catch (const engine::Failure&) {
    }
    return 0;
}
