// What the variables of action graphs hold. A value is read as what it is: a number never turns into another kind.
//
//     ActionSlots slots;
//     slots.Set(F_WAIT, 2.0f);
//     const ActionValue* wait = slots.Find(F_WAIT);      // none when nobody set it
//     float seconds = wait ? ReadActionValue<float>(*wait) : 0;
#pragma once

#include "engine/core/SceneObject.h"

namespace client {

// The first stands for no object, text or list.
using ActionValue = std::variant<std::monostate, int32_t, bool, float, std::string, Vec3, int64_t, std::vector<int32_t>,
                                 Ref<engine::SceneObject>, std::vector<Ref<engine::SceneObject>>>;

template <class T>
constexpr bool isActionValue = boost::mp11::mp_contains<ActionValue, T>::value;

[[noreturn]] void ThrowWrongActionValue(size_t present, size_t wanted);

// Throws WrongType when it is something else.
template <class T>
T ReadActionValue(const ActionValue& value) {
    static_assert(isActionValue<T>, "no graph variable holds this");
    if (const T* same = std::get_if<T>(&value)) return *same;
    if (value.index() != 0 || std::is_arithmetic_v<T> || std::is_same_v<T, Vec3>)
        ThrowWrongActionValue(value.index(), boost::mp11::mp_find<ActionValue, T>::value);
    return T();
}

// Few are set in a run, so that looking through them is quickest.
class ActionSlots {
public:
    const ActionValue* Find(int key) const {
        for (size_t i = 0; i < keys_.size(); ++i)
            if (keys_[i] == key) return &values_[i];
        return nullptr;
    }
    void Set(int key, ActionValue value) {
        if (const ActionValue* present = Find(key)) {
            const_cast<ActionValue&>(*present) = std::move(value);
            return;
        }
        keys_.push_back(key);
        values_.push_back(std::move(value));
    }
    void Clear() {
        keys_.clear();
        values_.clear();
    }
    size_t size() const { return keys_.size(); }
    int keyAt(size_t index) const { return keys_[index]; }
    const ActionValue& valueAt(size_t index) const { return values_[index]; }

private:
    std::vector<int> keys_;
    std::vector<ActionValue> values_;
};

}  // namespace client
