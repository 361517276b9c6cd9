// Global variables for the whole program: values of ten types, each type with int keys of its own.
//
//     SharedData::SetInt(7, 1);
//     int value = SharedData::GetInt(7, -1);    // the default if the value was never set
#pragma once

#include <any>

#include "client/Common.h"
#include "engine/core/Object.h"
#include "engine/math/Vec.h"

namespace client {

enum class EnumSharedKey { None = 0 };

class SharedData {
    template <class T>
    using Store = std::unordered_map<int, T>;
    template <class T>
    using Array = std::shared_ptr<std::vector<T>>;  // shared with the caller, not copied

public:
#define SHARED_KIND(Name, Type)                                                                              \
    static Type Get##Name(int key, Type defval) { return Get(s_Shared##Name, key, std::move(defval)); }      \
    static void Set##Name(int key, Type val) { s_Shared##Name.insert_or_assign(key, std::move(val)); }       \
    static Type Get##Name(EnumSharedKey key, Type defval) { return Get##Name(int(key), std::move(defval)); } \
    static void Set##Name(EnumSharedKey key, Type val) { Set##Name(int(key), std::move(val)); }              \
    static inline Store<Type> s_Shared##Name

    SHARED_KIND(Object, std::any);
    SHARED_KIND(UObject, Ref<engine::Object>);
    SHARED_KIND(String, std::optional<std::string>);
    SHARED_KIND(Int, int);
    SHARED_KIND(Long, int64_t);
    SHARED_KIND(Float, float);
    SHARED_KIND(Vector3, Vec3);
    SHARED_KIND(floatArray, Array<float>);
    SHARED_KIND(intArray, Array<int>);
    SHARED_KIND(stringArray, Array<std::string>);
#undef SHARED_KIND

private:
    template <class T>
    static T Get(const Store<T>& store, int key, T defval) {
        auto found = store.find(key);
        return found == store.end() ? std::move(defval) : found->second;
    }
};

}  // namespace client
