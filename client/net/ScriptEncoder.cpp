#include "client/net/ScriptEncoder.h"

#include <lua.hpp>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/lua/ScriptValue.h"
#include "engine/math/Numbers.h"

namespace client {

using enum eDataType;

bool ScriptEncoder::Write(int index, const ProtocelParams& field) {
    int expected = 0;
    switch (field.type) {
        case Bool:  // unlike for other types, a value of the wrong Lua type isn't logged
            if (lua_type(state_, index) != LUA_TNUMBER) return false;
            // Inverted on purpose: zero is sent as 1 and any other value as 0, which the servers rely on.
            packet_.WriteByte(lua_tonumber(state_, index) == 0);
            return true;
        case Char:
        case UChar:
        case Short:
        case UShort:
        case Int:
        case UInt:
        case Float:
            expected = LUA_TNUMBER;
            break;
        case Int64:
        case UInt64:
            expected = LUA_TUSERDATA;
            break;
        case String:
            expected = LUA_TSTRING;
            break;
        case Struct:
        case Array:
            expected = LUA_TTABLE;
            break;
        default:
            LogWarning("unsupported type");
            return false;
    }
    if (lua_type(state_, index) != expected) {
        LogErrWrite(index, field);
        return false;
    }
    switch (field.type) {
        case Int64:
        case UInt64:
            packet_.WriteInt64(script::GetInt64(state_, index));
            return true;
        case String: {
            size_t length = 0;
            const char* text = lua_tolstring(state_, index, &length);
            packet_.WriteString({text, length});
            return true;
        }
        case Struct:
            return WriteStruct(index, field);
        case Array:
            return WriteArray(index, field);
        default:
            return WriteNumber(index, field);
    }
}

bool ScriptEncoder::WriteNumber(int index, const ProtocelParams& field) {
    double value = lua_tonumber(state_, index);
    switch (field.type) {
        case Char:
            packet_.WriteSByte(LowBits<int8_t>(value));
            break;
        case UChar:
            packet_.WriteByte(LowBits<uint8_t>(value));
            break;
        case Short:
            packet_.WriteShort(LowBits<int16_t>(value));
            break;
        case UShort:
            packet_.WriteUShort(LowBits<uint16_t>(value));
            break;
        case Int:
            packet_.WriteInt(ToInt(value));
            break;
        case UInt:
            packet_.WriteUInt(LowBits<uint32_t>(value));
            break;
        default:
            packet_.WriteFloat(float(value));
    }
    if (field.type != UChar && field.type != UShort) return true;
    lastSavedArrayLength_ = LowBits<uint16_t>(value);
    if (field.count >= 1) markedArrayLength_ = lastSavedArrayLength_;
    return true;
}

bool ScriptEncoder::WriteEntry(int table, int entry, const ProtocelParams& field) {
    lua_rawgeti(state_, table, entry);
    bool written = Write(-1, field);
    lua_pop(state_, 1);
    return written;
}

bool ScriptEncoder::WriteStruct(int index, const ProtocelParams& field) {
    auto found = info_.int_structLookup.find(field.typename_id);
    if (found == info_.int_structLookup.end()) {
        LogError("write {} struct not found", field.name);
        return false;
    }
    const PFunction& record = *found->second;
    if (lua_objlen(state_, index) != record.args.size()) {
        LogWarning("not match struct {}", record.name);
        return false;
    }
    if (++depth_ > 64 || !lua_checkstack(state_, 4)) throw BadArgument("structs lie too deep inside each other");
    const std::optional<int32_t> outer = std::exchange(markedArrayLength_, std::nullopt);
    for (size_t i = 0; i < record.args.size(); ++i) {
        if (WriteEntry(index, int(i) + 1, record.args[i])) continue;
        LogError("write {} {} struct error", index, i);
        return false;
    }
    markedArrayLength_ = outer;
    --depth_;
    return true;
}

// Writes a list without its length, which an earlier field contains. That field isn't compared with the actual length.
bool ScriptEncoder::WriteArray(int index, const ProtocelParams& field) {
    size_t length = lua_objlen(state_, index);
    int32_t announced = std::exchange(markedArrayLength_, std::nullopt).value_or(lastSavedArrayLength_);
    lastSavedArrayLength_ = 0;
    if (field.count != 0) {
        announced = field.count;
        if (length != size_t(field.count)) {
            LogError("write {} lastwritecount error", field.name);
            return false;
        }
    }
    if (announced == 0) return true;
    ProtocelParams element{.name = field.name, .type = field.subtype, .typename_id = field.typename_id};
    if (element.type == None) element.type = Struct;
    if (!lua_checkstack(state_, 4)) throw BadArgument("script stack is full");
    for (size_t i = 1; i <= length; ++i)
        if (!WriteEntry(index, int(i), element)) return false;
    return true;
}

void ScriptEncoder::LogErrWrite(int index, const ProtocelParams& field) const {
    static constexpr const char* names[] = {"LUA_TNONE",     "LUA_TNIL",    "LUA_TBOOLEAN", "LUA_TLIGHTUSERDATA",
                                            "LUA_TNUMBER",   "LUA_TSTRING", "LUA_TTABLE",   "LUA_TFUNCTION",
                                            "LUA_TUSERDATA", "LUA_TTHREAD"};
    auto found = size_t(lua_type(state_, index) + 1);
    LogError("[NetPacket.Write] sysid={} msgid={} stack.index={} param.name={} expected type {} got {}", packet_.SysId,
             packet_.MsgId, index, field.name, boost::describe::enum_to_string(field.type, "?"),
             found < std::size(names) ? names[found] : "?");
}

}  // namespace client
