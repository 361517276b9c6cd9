// What the message codecs need of the script host beyond the plain Lua stack.
#pragma once

#include "client/net/EntityAttribute.h"

struct lua_State;

namespace client {

class IScriptBridge {
public:
    virtual ~IScriptBridge() = default;

    virtual lua_State* state() = 0;  // the main one
    // 64-bit numbers are objects of their own in scripts.
    virtual void PushInt64(lua_State* state, int64_t value) = 0;
    virtual void PushUInt64(lua_State* state, uint64_t value) = 0;
    virtual std::optional<int64_t> ToInt64(lua_State* state, int index) = 0;
    virtual std::optional<uint64_t> ToUInt64(lua_State* state, int index) = 0;
    virtual void PushRecord(lua_State* state, const CountedPtr<entity_attr>& record) = 0;
};

}  // namespace client
