// A value of a variable in action graphs. Values must be read with their own type; numbers aren't converted.
//
//     ActionSlots slots;
//     slots.Set(F_WAIT, 2.0f);
//     const ActionValue* wait = slots.Find(F_WAIT);      // null if it isn't set
//     float seconds = wait ? ReadActionValue<float>(*wait) : 0;
#pragma once

#include "engine/core/SceneObject.h"

namespace client {

// std::monostate stands for a missing object, string or list.
using ActionValue = std::variant<std::monostate, int32_t, bool, float, std::string, Vec3, int64_t, std::vector<int32_t>,
                                 Ref<engine::SceneObject>, std::vector<Ref<engine::SceneObject>>>;

template <class T>
constexpr bool isActionValue = boost::mp11::mp_contains<ActionValue, T>::value;

[[noreturn]] void ThrowWrongActionValue(size_t present, size_t wanted);

// Returns the value as a T. Throws WrongType if it has another type.
template <class T>
T ReadActionValue(const ActionValue& value) {
    static_assert(isActionValue<T>, "graph variables can't have this type");
    if (const T* same = std::get_if<T>(&value)) return *same;
    if (value.index() != 0 || std::is_arithmetic_v<T> || std::is_same_v<T, Vec3>)
        ThrowWrongActionValue(value.index(), boost::mp11::mp_find<ActionValue, T>::value);
    return T();
}

// Values by slot. They are searched linearly, which is fastest because only few slots are used in a run.
class ActionSlots {
public:
    const ActionValue* Find(int key) const {
        for (const Slot& slot : slots_)
            if (slot.key == key) return &slot.value;
        return nullptr;
    }
    void Set(int key, ActionValue value) {
        if (const ActionValue* present = Find(key)) {
            const_cast<ActionValue&>(*present) = std::move(value);
            return;
        }
        slots_.push_back({key, std::move(value)});
    }
    void Clear() { slots_.clear(); }
    size_t size() const { return slots_.size(); }
    int keyAt(size_t index) const { return slots_[index].key; }
    const ActionValue& valueAt(size_t index) const { return slots_[index].value; }

private:
    struct Slot {
        int key;
        ActionValue value;
    };
    std::vector<Slot> slots_;
};

}  // namespace client
