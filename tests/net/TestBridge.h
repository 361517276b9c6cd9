// A script state of its own for tests, with 64-bit numbers as plain objects.
#pragma once

#include <lua.hpp>

#include "client/net/NetWorkProtocolParser.h"
#include "engine/core/Errors.h"

namespace client {

struct TestBridge : IScriptBridge {
    lua_State* lua = luaL_newstate();
    std::vector<CountedPtr<entity_attr>> records;  // pushed so far

    TestBridge() {
        luaL_openlibs(lua);
        Run("function OnRecvPacket(...) end");
        luaL_newmetatable(lua, "int64");
        lua_pushcfunction(lua, [](lua_State* state) {
            lua_pushfstring(state, "%s", std::to_string(*static_cast<int64_t*>(lua_touserdata(state, 1))).c_str());
            return 1;
        });
        lua_setfield(lua, -2, "__tostring");
        lua_settop(lua, 0);
    }
    ~TestBridge() override { lua_close(lua); }

    void Run(const std::string& chunk) {
        if (luaL_dostring(lua, chunk.c_str()) == 0) return;
        std::string error = lua_tostring(lua, -1);
        lua_settop(lua, 0);
        throw ScriptError(error);
    }
    std::string Text(const char* global) {
        lua_getglobal(lua, global);
        std::string text = lua_tostring(lua, -1);
        lua_pop(lua, 1);
        return text;
    }

    lua_State* state() override { return lua; }
    void PushInt64(lua_State* state, int64_t value) override {
        *static_cast<int64_t*>(lua_newuserdata(state, sizeof value)) = value;
        luaL_getmetatable(state, "int64");
        lua_setmetatable(state, -2);
    }
    void PushUInt64(lua_State* state, uint64_t value) override { PushInt64(state, int64_t(value)); }
    std::optional<int64_t> ToInt64(lua_State* state, int index) override {
        auto* value = static_cast<int64_t*>(lua_touserdata(state, index));
        return value ? std::optional(*value) : std::nullopt;
    }
    std::optional<uint64_t> ToUInt64(lua_State* state, int index) override {
        auto value = ToInt64(state, index);
        return value ? std::optional(uint64_t(*value)) : std::nullopt;
    }
    void PushRecord(lua_State* state, const CountedPtr<entity_attr>& record) override {
        records.push_back(record);
        lua_pushlightuserdata(state, record.get());
    }
};

}  // namespace client
