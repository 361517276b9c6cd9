// Converts the fields of a received message to script values, by the message's description.
#pragma once

#include "client/net/NetWorkProtocolInfo.h"
#include "client/net/PacketCursor.h"

struct lua_State;

namespace client {

// The keys of a record's fields in its Lua table.
enum class TableKeyNaming {
    Key = 0,        // the field's name, or its number if it has no name
    Index = 1,      // the field's index, counted from 1
    IndexAsKey = 2  // the field's index, counted from 0
};

class ScriptDecoder {
public:
    ScriptDecoder(const NetWorkProtocolInfo& info, lua_State* state, NetPacket& packet)
        : info_(info), state_(state), packet_(packet), in_(packet) {}

    // Pushes the fields separately, as arguments of a call.
    void PushFields(const PFunction& record);
    // Pushes one table that contains the fields.
    void PushTable(const PFunction& record, TableKeyNaming naming);

    std::string_view field() const { return field_; }  // the name of the latest field, for error texts
    // the number of bytes behind the last field; 0 if a condition has ended the message
    size_t left() const { return isCut_ ? 0 : in_.left(); }

private:
    static constexpr int32_t nothing = std::numeric_limits<int32_t>::min();
    static constexpr int maxDepth = 64;

    bool IsPresent(const ProtocelParams& field);
    int32_t PushValue(const ProtocelParams& field, int32_t arrayLength);
    template <class T>
    int32_t PushNumber();
    // Pushes an integer and returns it. Returns empty, without reading anything, for other types.
    std::optional<int32_t> PushWhole(eDataType type);
    // Pushes an integer, float or text. Returns false, without reading anything, for other types.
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
    std::string_view field_;
    bool isCut_ = false;
    int fieldIndex_ = 0;  // index in the record, for error texts
    // The value of the latest selector field, and the id of the struct that it selects. They persist across records: a
    // selector in one record controls fields of the structs inside it.
    int32_t compareValue_ = nothing, nextStructId_ = nothing;
};

}  // namespace client
