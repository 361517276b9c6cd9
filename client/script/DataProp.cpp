#include "client/script/DataProp.h"

#include <lua.hpp>

#include "client/script/LuaManager.h"
#include "engine/core/Log.h"
#include "engine/text/Text.h"

namespace client {
namespace {

template <class Number>
Number Parsed(const std::string& text) {
    if (std::optional<Number> number = ParseNumber<Number>(text)) return *number;
    throw FormatError(fmt::format("\"{}\" is no number", text));
}

int Rounded(double value) {
    double rounded = RoundHalfEven(value);
    if (!(rounded >= INT32_MIN && rounded <= INT32_MAX))
        throw OverflowError(fmt::format("{} doesn't fit an int", value));
    return int(rounded);
}

// Returns whether the value is a bool or nil. As a number, true counts as 1, false and nil as 0.
bool IsFlag(const Variant& value) {
    return value.isNil() || std::holds_alternative<bool>(value.value());
}
bool Flag(const Variant& value) {
    return !value.isNil() && value.As<bool>();
}

}  // namespace

bool DataProp::GetInt32(Key key, int& value) const {
    const Variant* held = Find(key.value);
    value = !held            ? 0
            : IsFlag(*held)  ? Flag(*held)
            : held->isText() ? Parsed<int>(held->As<std::string>())
                             : Rounded(held->As<double>());
    return held;
}

float DataProp::GetSingle(Key key, float otherwise) const {
    const Variant* held = Find(key.value);
    if (!held) return otherwise;
    return IsFlag(*held) ? Flag(*held) : held->isText() ? Parsed<float>(held->As<std::string>()) : held->As<float>();
}

std::optional<DataPropList> DataProp::GetArray(Key key) const {
    const Variant* held = Find(key.value);
    if (!held || !held->isList()) return std::nullopt;
    return held->As<DataPropList>();
}

}  // namespace client

namespace engine::script {

using client::DataProp;
using client::DataPropList;

static constexpr int maxDepth = 32;

static DataPropList ReadList(lua_State* state, int index, int depth);

static Variant ReadValue(lua_State* state, int index, int depth) {
    if (lua_type(state, index) == LUA_TFUNCTION) return {};
    if (lua_type(state, index) != LUA_TTABLE) return GetVariant(state, index);
    Variant::List bags;
    for (auto& bag : ReadList(state, index, depth)) bags.emplace_back(bag);
    return bags;
}

static std::shared_ptr<DataProp> ReadBag(lua_State* state, int index, int depth) {
    if (depth > maxDepth) throw BadArgument("a table is nested too deeply or contains itself");
    StackGuard stack;
    std::shared_ptr<DataProp> bag = client::LuaManager::GetDataProp();
    if (index < 0) index += lua_gettop(state) + 1;
    lua_pushnil(state);
    while (lua_next(state, index)) {
        // Numeric strings are accepted as keys; any other key counts as 0.
        bag->Add(LowBits<int>(lua_tonumber(state, -2)), ReadValue(state, lua_gettop(state), depth));
        lua_pop(state, 1);
    }
    return bag;
}

static DataPropList ReadList(lua_State* state, int index, int depth) {
    StackGuard stack;
    DataPropList list(lua_objlen(state, index));
    for (size_t i = 0; i < list.size(); ++i) {
        lua_rawgeti(state, index, int(i + 1));
        if (lua_type(state, -1) == LUA_TTABLE) list[i] = ReadBag(state, -1, depth + 1);
        lua_pop(state, 1);
    }
    return list;
}

std::shared_ptr<DataProp> Value<std::shared_ptr<DataProp>>::Get(lua_State* state, int index) {
    if (lua_type(state, index) == LUA_TTABLE) return ReadBag(state, index, 0);
    if (!IsNil(state, index)) LogError("CheckStringDict type error");
    return nullptr;
}

DataPropList Value<DataPropList>::Get(lua_State* state, int index) {
    CheckList(state, index);
    return IsNil(state, index) ? DataPropList() : ReadList(state, index, 0);
}

}  // namespace engine::script
