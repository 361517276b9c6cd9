// Decodes the bodies of the five messages that announce entities. The first byte selects the message.
#include "client/net/NetTypes.h"
#include "client/net/NetWorkProtocolParser.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/lua/ScriptState.h"

using namespace client;

// Builds the parser once, with a small protocol in which five messages share one record layout. It
// is never deleted, so it outlasts every input.
static NetWorkProtocolParser& Parser() {
    static NetWorkProtocolParser* parser = [] {
        auto info = std::make_unique<NetWorkProtocolInfo>();
        PFunction record{.name = "entity"};
        // Pairs each type number with a different count, from -3 for type 0 through 0 for type 3
        // to 12 for type 15, so negative, zero and positive counts all occur.
        for (int type = 0; type <= 15; ++type)
            record.args.push_back({.type = eDataType(type), .count = int16_t(type - 3)});
        ProtocelParams last{.type = eDataType::String, .count = -2, .condition = eSkipMethod::eGreater};
        last.condition_args = {3, {5}};
        record.args.push_back(last);
        info->attrstruct.recv.Add(record);
        info->attrstruct_typelookup["entity"];
        for (auto [sid, pid] : {std::pair(0, 2), {0, 3}, {0, 4}, {0, 52}, {15, 2}}) {
            record.id = pid;
            info->protos[sid].recv.Add(record);
        }
        info->Link();
        auto* made = new NetWorkProtocolParser;
        made->Use(std::move(info));
        static ScriptState scripts;
        // An empty handler, so that the scripts have a function of this name.
        scripts.Run("function OnRecvPacket(...) end");
        RegisterNetTypes();
        BindNetTypes();
        made->Init();
        return made;
    }();
    return *parser;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    Log::echo = false;
    if (size == 0) return 0;
    // Has to list the same pairs as the loop in `Parser`. A first byte of 9 selects entry 4, which
    // is {15, 2}.
    constexpr uint8_t messages[5][2] = {{0, 2}, {0, 3}, {0, 4}, {0, 52}, {15, 2}};
    auto& message = messages[data[0] % 5];
    NetPacket packet;
    Bytes frame(NetPacket::HEADER_LENGTH);
    frame.insert(frame.end(), std::begin(message), std::end(message));
    frame.insert(frame.end(), data + 1, data + size);
    packet.UnPacket(frame);
    try {
        // Only reading past the end is an accepted way to fail; any other exception ends the run.
        Parser().ParseAttr(message[0], message[1], packet);
    } catch (const PastTheEnd&) {
    }
    return 0;
}
