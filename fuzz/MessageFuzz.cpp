// Decoding a received message for the scripts. The first bytes describe the message and its structs, the rest is its
// body.
#include "client/net/ScriptDecoder.h"
#include "engine/core/Errors.h"
#include "engine/lua/ScriptState.h"

#include <lua.hpp>

using namespace client;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const uint8_t* end = data + size;
    // Takes one byte of the description and reduces it to 0 up to limit - 1. When the input is
    // used up it gives 0, so the loops below still end.
    auto next = [&](int limit) { return data < end ? *data++ % limit : 0; };
    // Structs may only contain earlier ones, so that a few bytes can't request infinite tables.
    constexpr int32_t ids[] = {1, 3000, 10001, 2};
    NetWorkProtocolInfo info;
    for (int place = 0; place < 4; ++place) {
        PFunction record{.name = std::to_string(place), .id = ids[place]};
        for (int left = next(8); left > 0; --left) {
            constexpr eSkipMethod methods[] = {
                eSkipMethod::eNone,        eSkipMethod::eNone, eSkipMethod::eCompareValue, eSkipMethod::eSwitchStruct,
                eSkipMethod::eNot_Contain, eSkipMethod::eLess, eSkipMethod::eGreater,      eSkipMethod(7)};
            ProtocelParams field{
                .type = eDataType(next(17)), .count = int16_t(next(4)), .subtype = eDataType(next(17))};
            if (next(2)) field.name = "x";
            field.condition = methods[next(8)];
            field.condition_args.args = {next(256), place > 2 ? 10001 : 0};
            // At place 2, next(2) picks id 1 or 3000, the two records before it. Place 0 has none
            // before it and gets 99, an id that no record has.
            field.typename_id = place > 0 ? ids[next(place)] : 99;
            record.args.push_back(std::move(field));
        }
        (place == 1 ? info.gameattr : info.netstruct).recv.Add(std::move(record));
    }
    info.Link();

    static ScriptState scripts;
    NetPacket packet;
    Bytes frame(NetPacket::HEADER_LENGTH + 2);
    // next has moved data past the description, so only the unread bytes follow the zeroed start
    // of the frame.
    frame.insert(frame.end(), data, end);
    packet.UnPacket(frame);
    lua_State* state = scripts.main();
    try {
        // Id 2 belongs to the last record, the only one that may refer to all three others.
        ScriptDecoder(info, state, packet).PushFields(*info.int_structLookup.at(2));
    } catch (const engine::Failure&) {
    }
    // The read position may pass the length by one at most.
    if (packet.dataPtr() > packet.DataLength() + 1) __builtin_trap();
    // The Lua state is reused for the next input, so leftovers are dropped after a failure too.
    lua_settop(state, 0);
    return 0;
}
