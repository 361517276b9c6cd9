#include "client/net/ScriptDecoder.h"

#include <lua.hpp>

#include "engine/core/Errors.h"
#include "engine/lua/ScriptValue.h"

namespace client {

using enum eDataType;

void ScriptDecoder::Fail(const std::string& text) const {
    throw FormatError(fmt::format("unable to parse netpacket {} {} error {}", packet_.SysId, packet_.MsgId, text));
}

// Reserves stack slots for a key, a value and temporaries.
void ScriptDecoder::Room() {
    if (!lua_checkstack(state_, 8)) Fail("script stack is full");
}

void ScriptDecoder::PushFields(const PFunction& record) {
    int32_t arrayLength = 0;
    for (const ProtocelParams& field : record.args) {
        if (!IsPresent(field)) return;
        Room();
        fieldIndex_ = int(&field - record.args.data());
        field_ = field.name;
        arrayLength = PushValue(field, arrayLength);
    }
}

void ScriptDecoder::PushTable(const PFunction& record, TableKeyNaming naming) {
    if (++depth_ > maxDepth) Fail("structs lie too deep inside each other");
    Room();
    int count = int(record.args.size());
    lua_createtable(state_, naming == TableKeyNaming::Index ? count : 0, naming == TableKeyNaming::Index ? 0 : count);
    int32_t arrayLength = 0;
    for (int i = 0; i < count; ++i) {
        const ProtocelParams& field = record.args[size_t(i)];
        if (!IsPresent(field)) break;
        if (naming == TableKeyNaming::Key && !field.name.empty()) {
            lua_pushlstring(state_, field.name.data(), field.name.size());
        } else if (naming == TableKeyNaming::Key) {
            std::string number = std::to_string(i);
            lua_pushlstring(state_, number.data(), number.size());
        } else {
            lua_pushinteger(state_, naming == TableKeyNaming::Index ? i + 1 : i);
        }
        fieldIndex_ = i;
        field_ = field.name;
        arrayLength = PushValue(field, arrayLength);
        lua_rawset(state_, -3);
    }
    --depth_;
}

// Tests the field's condition against the value that an earlier field stored for it.
bool ScriptDecoder::IsPresent(const ProtocelParams& field) {
    if (field.condition == eSkipMethod::eNone || field.condition == eSkipMethod::eCompareValue) return true;
    const ProtocelSkipParams& test = field.condition_args;
    int32_t value = std::exchange(compareValue_, nothing);
    if (field.condition == eSkipMethod::eSwitchStruct) {
        if (value < 0 || size_t(value) >= test.args.size()) Fail(fmt::format("no struct for selector {}", value));
        nextStructId_ = test.args[size_t(value)];
        return true;
    }
    std::optional<bool> passes = test.Passes(field.condition, value);
    if (!passes) throw FormatError(fmt::format("condition error {} {}", packet_.SysId, packet_.MsgId));
    isCut_ |= !*passes;
    return *passes;
}

template <class T>
int32_t ScriptDecoder::PushNumber() {
    T value = in_.Read<T>();
    if constexpr (std::is_same_v<T, int64_t>)
        script::PushInt64(state_, value);
    else if constexpr (std::is_same_v<T, uint64_t>)
        script::PushUInt64(state_, value);
    else
        lua_pushnumber(state_, value);
    return int32_t(value);
}

std::optional<int32_t> ScriptDecoder::PushWhole(eDataType type) {
    switch (type) {
        case Char:
            return PushNumber<int8_t>();
        case UChar:
            return PushNumber<uint8_t>();
        case Short:
            return PushNumber<int16_t>();
        case UShort:
            return PushNumber<uint16_t>();
        case Int:
            return PushNumber<int32_t>();
        case UInt:
            return PushNumber<uint32_t>();
        case Int64:
            return PushNumber<int64_t>();
        case UInt64:
            return PushNumber<uint64_t>();
        default:
            return std::nullopt;
    }
}

bool ScriptDecoder::PushPlain(eDataType type) {
    if (type == Float) {
        lua_pushnumber(state_, in_.Read<float>());
    } else if (type == String) {
        std::string_view text = in_.ReadText();
        lua_pushlstring(state_, text.data(), text.size());
    } else {
        return PushWhole(type).has_value();
    }
    return true;
}

// Pushes the field's value. Returns the length to use for the record's next array of variable length.
int32_t ScriptDecoder::PushValue(const ProtocelParams& field, int32_t arrayLength) {
    switch (field.type) {
        case Bool:
            lua_pushboolean(state_, in_.Read<uint8_t>() != 0);
            return arrayLength;
        case Struct:
            PushStruct(field);
            return arrayLength;
        case Array: {
            int32_t length = field.count >= 1 ? field.count : arrayLength;
            if (length <= 0) {
                lua_pushnil(state_);
                return arrayLength;
            }
            PushArray(field, length);
            return 0;
        }
        default:
            break;
    }
    if (std::optional<int32_t> value = PushWhole(field.type)) {
        if (field.condition == eSkipMethod::eCompareValue) compareValue_ = *value;
        return field.count >= 1 && field.type <= UShort ? *value : arrayLength;
    }
    if (!PushPlain(field.type)) Fail(fmt::format("error data type index = {} type = {}", fieldIndex_, int(field.type)));
    return arrayLength;
}

void ScriptDecoder::PushStruct(const ProtocelParams& field) {
    constexpr int32_t firstUnion = 10001;
    int32_t chosen = std::exchange(nextStructId_, nothing);
    int32_t id = chosen >= firstUnion ? chosen : field.typename_id;
    if (auto known = info_.int_structLookup.find(id); known != info_.int_structLookup.end())
        return PushTable(*known->second, TableKeyNaming::Key);
    if (auto known = info_.int_variableLookup.find(id); known != info_.int_variableLookup.end())
        return PushTable(*known->second, TableKeyNaming::IndexAsKey);
    throw FormatError(fmt::format("unable to find struct {}", field.typename_id));
}

void ScriptDecoder::PushArray(const ProtocelParams& field, int32_t length) {
    Room();
    // The length comes from the network and may be wrong. Space is reserved for at most one element per remaining byte.
    lua_createtable(state_, std::min(length, int32_t(in_.left())), 0);
    auto structs = info_.int_structLookup.find(field.typename_id);
    auto variables = info_.int_variableLookup.find(field.typename_id);
    for (int32_t i = 1; i <= length; ++i) {
        if (!PushPlain(field.subtype)) {
            if (structs != info_.int_structLookup.end()) {
                PushTable(*structs->second, TableKeyNaming::Key);
            } else if (variables != info_.int_variableLookup.end()) {
                // stores the element itself; its key is the field number in the packet, not `i`
                PushVariableElement(*variables->second);
                continue;
            } else {
                throw FormatError(
                    fmt::format("{} {} unable to find struct {}", packet_.SysId, packet_.MsgId, field.typename_id));
            }
        }
        lua_rawseti(state_, -2, i);
    }
}

// Reads one numbered field of a variable struct into the table on top of the stack.
void ScriptDecoder::PushVariableElement(const PFunction& variable) {
    auto number = in_.Read<uint8_t>();
    if (number >= variable.args.size()) throw FormatError("struct GAMEATTRSHORT utype overflows args.Count");
    eDataType type = variable.args[number].type;
    if (type < Short || type > Float || !PushPlain(type))
        Fail(fmt::format("variable field {} has type {}", number, int(type)));
    lua_rawseti(state_, -2, number);
}

}  // namespace client
