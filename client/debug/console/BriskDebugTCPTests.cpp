// Tests that developers start by a button: downloads from their own machine, and parsing of the game's protocol.
#include "client/debug/console/BriskDebugTCP.h"
#include "client/debug/console/DebugFiles.h"
#include "client/net/NetPoolManager.h"
#include "client/net/NetWorkProtocolParser.h"
#include "client/script_api/ResourceHelper.h"

namespace client {

constexpr const char* testPage = "http://127.0.0.1:8000/test.md";

void BriskDebugTCP::Test() {
    const ResourceHelper::FileResult nobody([](const std::string&, const ResourceHelper::Error&) {});
    ResourceHelper::DirectDownloadCachedFile(testPage, "test_cached", WritableFile("test_cached.md"), 0, 0, "", nobody);
    ResourceHelper::DirectDownloadVersionedFile(testPage, "test_download", WritableFile("test_download.md"), 0, 0, 1,
                                                nobody);
}

// Writes seven values one after the other, each preceded by its field number if `isNumbered` is set.
static void WriteValues(NetPacket& packet, bool isNumbered) {
    uint8_t field = 0;
    const auto number = [&] {
        if (isNumbered) packet.WriteByte(field++);
    };
    number(), packet.WriteInt(-100);
    number(), packet.WriteUInt(4294967295);
    number(), packet.WriteInt64(-2147483649);
    number(), packet.WriteUInt64(9223372036854775807);
    number(), packet.WriteFloat(0.0005f);
    number(), packet.WriteShort(int16_t(0xFF00));
    number(), packet.WriteUShort(0xFFFF);
}

void BriskDebugTCP::TestParseOnePass() {
    for (const uint8_t message : {100, 101}) {
        const PacketHolder packet = NetPoolManager::Instance().GetNetPacket(0);
        packet->BeginWrite_Test();
        if (message == 101) packet->WriteByte(7);
        WriteValues(*packet, message == 101);
        packet->BeginRead_Test(255, message);
        bool isExpensive = false;
        NetWorkProtocolParser::Instance().Parse(255, message, *packet, isExpensive);
    }
}

}  // namespace client
