// Lists and maps between C++ and scripts. By value, they are passed as tables. A field of an object is the list or map
// itself:
//
//     town.names[1]      town.names[#town.names + 1] = "Ann"      town.names[2] = nil     -- later names move up
//     town.ages.Ann = 12      town.ages.Ann = nil      for name, age in pairs(town.ages) do ... end
//     town.names = {"Bob"}                                         -- replaces all elements
//
// Elements that are structs are copies: assign them again after a change. A list may change during an iteration.
#pragma once

#include "engine/lua/ScriptValue.h"

namespace engine::script {

// ---- lists and maps that are passed by value, as tables

void PushList(lua_State* state, size_t count);     // pushes a new table
void PutElement(lua_State* state, size_t number);  // moves the value on top into the table below it
void PutPair(lua_State* state);                    // moves the key and value on top into the table below them
// Returns the length of a list, which may be a table or a C++ list; 0 for nil. Throws WrongValue for other values.
size_t CheckList(lua_State* state, int index);
void PushElement(lua_State* state, int index, size_t number);
// pushes the table, or a copy of a C++ map, and nil as the first key
void PushMap(lua_State* state, int index);
// Replaces the key on top of the stack by the next key and its value. After the last pair, pops the key and the table,
// and returns false.
bool NextPair(lua_State* state);

template <class T>
struct Value<std::vector<T>> {
    static Kind KindOf() {
        static const Kind element = Value<T>::KindOf();
        return {Kind::List, true, 0, nullptr, &element};
    }
    static void Push(lua_State* state, const std::vector<T>& list)
        requires CanPush<T>
    {
        PushList(state, list.size());
        for (size_t i = 0; i < list.size(); ++i) {
            script::Push<T>(state, list[i]);
            PutElement(state, i + 1);
        }
    }
    static std::vector<T> Get(lua_State* state, int index)
        requires CanGet<T>
    {
        std::vector<T> list(CheckList(state, index));
        for (size_t i = 0; i < list.size(); ++i) {
            PushElement(state, index, i + 1);
            list[i] = script::Get<T>(state, -1);
            Pop(state);
        }
        return list;
    }
};

template <class M>
    requires detail::isMap<M>
struct Value<M> {
    using Key = typename M::key_type;
    using Element = typename M::mapped_type;
    static Kind KindOf() { return {Kind::Map, true}; }
    static void Push(lua_State* state, const M& map)
        requires(CanPush<Key> && CanPush<Element>)
    {
        PushList(state, 0);
        for (const auto& [key, element] : map) {
            script::Push<Key>(state, key);
            script::Push<Element>(state, element);
            PutPair(state);
        }
    }
    static M Get(lua_State* state, int index)
        requires(CanGet<Key> && CanGet<Element>)
    {
        M map;
        for (PushMap(state, index); NextPair(state); Pop(state))
            map[script::Get<Key>(state, -2)] = script::Get<Element>(state, -1);
        return map;
    }
};

// ---- C++ lists and maps that scripts change in place

// How scripts access one type of list or map. Keys and values are on top of the stack.
struct LiveKind {
    bool isMap;
    size_t (*count)(const void* held);
    void (*read)(lua_State* state, void* held);  // replaces the key by its value, or by nil
    // stores the value on top of the stack under the key below it; nil removes the entry
    void (*write)(lua_State* state, void* held);
    void (*pushKeys)(lua_State* state, const void* held);  // for maps only: pushes a table of the keys
};
// Pushes a list or map that is a part of a C++ object and can be used as long as the object exists. `whole` is the
// object's index on the stack, or 0 if the object is never destroyed.
void PushLive(lua_State* state, int whole, void* held, const LiveKind& kind);
// Returns the list index, counted from 0, for the key that lies below the value on the stack. Throws unless it is the
// index of an element or the next one after the last.
size_t CheckPlace(lua_State* state, size_t count);
[[noreturn]] void ThrowFixed();

template <class L>
struct LiveList {
    using Element = std::remove_cvref_t<decltype(std::declval<L&>()[0])>;

    static size_t Count(const void* held) { return std::size(*static_cast<const L*>(held)); }
    static void Read(lua_State* state, void* held) {
        const double number = GetNumber(state, -1);
        if (number >= 1 && number <= double(Count(held)))
            script::Push<Element>(state, (*static_cast<L*>(held))[size_t(number) - 1]);
        else
            PushNil(state);
    }
    static void Write(lua_State* state, void* held) {
        L& list = *static_cast<L*>(held);
        const size_t place = CheckPlace(state, std::size(list));
        constexpr bool isFixed = detail::isFixedList<L>;
        if (IsNil(state, -1) && !isFixed) {
            if constexpr (!isFixed)
                if (place < list.size()) list.erase(list.begin() + ptrdiff_t(place));
        } else if (place < std::size(list)) {
            list[place] = Get<Element>(state, -1);
        } else if constexpr (!isFixed) {
            list.push_back(Get<Element>(state, -1));
        } else {
            ThrowFixed();
        }
    }
    static constexpr LiveKind kind{false, Count, Read, Write, nullptr};
};

template <class M>
struct LiveMap {
    using Key = typename M::key_type;
    using Element = typename M::mapped_type;

    static Element* Find(M& map, const Key& key) {
        if constexpr (requires { map.find(key)->second; }) {
            auto found = map.find(key);
            return found == map.end() ? nullptr : &found->second;
        } else {
            return map.Find(key);
        }
    }
    static size_t Count(const void* held) { return static_cast<const M*>(held)->size(); }
    static void Read(lua_State* state, void* held) {
        Element* found = Find(*static_cast<M*>(held), Get<Key>(state, -1));
        found ? script::Push<Element>(state, *found) : PushNil(state);
    }
    static void Write(lua_State* state, void* held) {
        M& map = *static_cast<M*>(held);
        const Key key = Get<Key>(state, -2);
        if (!IsNil(state, -1))
            map[key] = Get<Element>(state, -1);
        else if constexpr (requires { map.erase(key); })
            map.erase(key);
        else
            map.Remove(key);
    }
    static void PushKeys(lua_State* state, const void* held) {
        PushList(state, Count(held));
        size_t number = 0;
        for (const auto& [key, element] : *static_cast<const M*>(held)) {
            script::Push<Key>(state, key);
            PutElement(state, ++number);
        }
    }
    static constexpr LiveKind kind{true, Count, Read, Write, PushKeys};
};

// Returns how scripts access lists or maps of type T. Null if T is neither, or if its elements can't be passed both to
// scripts and back.
template <class T>
constexpr const LiveKind* LiveKindOf() {
    if constexpr (detail::isMap<T>) {
        if constexpr (CanPush<T> && CanGet<T>) return &LiveMap<T>::kind;
    } else if constexpr (detail::isList<T>) {
        using Element = typename LiveList<T>::Element;
        if constexpr (CanPush<Element> && CanGet<Element> && std::is_copy_assignable_v<Element>)
            return &LiveList<T>::kind;
    }
    return nullptr;
}

}  // namespace engine::script
