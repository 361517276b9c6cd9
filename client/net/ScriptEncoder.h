// Writes script values as the fields of a message, by the message's description.
#pragma once

#include "client/net/NetPacket.h"
#include "client/net/NetWorkProtocolInfo.h"

struct lua_State;

namespace client {

class ScriptEncoder {
public:
    ScriptEncoder(const NetWorkProtocolInfo& info, lua_State* state, NetPacket& packet)
        : info_(info), state_(state), packet_(packet) {}

    // Writes the value at a stack index. If it doesn't fit the field, logs that and returns false.
    bool Write(int index, const ProtocelParams& field);

private:
    bool WriteNumber(int index, const ProtocelParams& field);
    bool WriteStruct(int index, const ProtocelParams& field);
    bool WriteArray(int index, const ProtocelParams& field);
    bool WriteEntry(int table, int entry, const ProtocelParams& field);
    void LogErrWrite(int index, const ProtocelParams& field) const;

    const NetWorkProtocolInfo& info_;
    lua_State* state_;
    NetPacket& packet_;
    // The length that was sent for the next list: the value of the field that the description marks as its length, or
    // else the last 8-bit or 16-bit number before the list.
    std::optional<int32_t> markedArrayLength_;
    int32_t lastSavedArrayLength_ = 0;
    int depth_ = 0;
};

}  // namespace client
