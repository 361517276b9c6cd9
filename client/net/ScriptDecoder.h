// Turns the fields of a received message into script values, by their description.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"
#include "client/net/PacketCursor.h"

struct lua_State;

namespace client {

// Keys of a record's fields in its table.
enum class TableKeyNaming {
    Key = 0,        // the field's name, or its number where it has none
    Index = 1,      // 1, 2, ...
    IndexAsKey = 2  // 0, 1, ...
};

class ScriptDecoder {
public:
    ScriptDecoder(const NetWorkProtocolInfo& info, lua_State* state, NetPacket& packet)
        : info_(info), state_(state), packet_(packet), in_(packet) {}

    // Pushes the fields one after the other, as arguments of a call.
    void PushFields(const PFunction& record);
    // Pushes one table with the fields.
    void PushTable(const PFunction& record, TableKeyNaming naming);

private:
    static constexpr int32_t nothing = std::numeric_limits<int32_t>::min();
    static constexpr int maxDepth = 64;

    bool IsPresent(const ProtocelParams& field);
    int32_t PushValue(const ProtocelParams& field, int32_t arrayLength);
    template <class T>
    int32_t PushNumber();
    // Pushes a whole number and answers it; none, with nothing read, for other types.
    std::optional<int32_t> PushWhole(eDataType type);
    // The same for floats and texts too. Answers whether it was one.
    bool PushPlain(eDataType type);
    void PushStruct(const ProtocelParams& field);
    void PushArray(const ProtocelParams& field, int32_t length);
    void PushVariableElement(const PFunction& variable);
    void Room();
    [[noreturn]] void Fail(const std::string& text) const;

    const NetWorkProtocolInfo& info_;
    lua_State* state_;
    NetPacket& packet_;
    PacketCursor in_;
    int depth_ = 0;
    int fieldIndex_ = 0;  // in its record, for messages
    // These live across records: a selector in one steers fields of the structs inside it.
    int32_t compareValue_ = nothing, nextStructId_ = nothing;
};

}  // namespace client
