// A setting of a task in a behaviour tree. It may be bound to a variable of the tree; all settings bound to the same
// variable share its value.
//
//     TreeValue speed = 2.5f;        // in the tree's text: "speed": 4  or  "speed": {"variable": "haste"}
//     Move(speed.As<float>());
//     speed = 3;
#pragma once

#include "engine/core/Variant.h"

namespace engine {

class TreeValue {
public:
    TreeValue(Variant initial = {}) : cell_(std::make_shared<Variant>(std::move(initial))) {}
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, TreeValue> && !std::is_same_v<std::decay_t<T>, Variant>)
    TreeValue(T&& initial) : TreeValue(Variant(std::forward<T>(initial))) {}
    // Sets the value, which also changes the variable that it is bound to. Assigning never binds: only the tree does
    // that.
    template <class T>
        requires(!std::is_same_v<std::decay_t<T>, TreeValue>)
    TreeValue& operator=(T&& value) {
        *cell_ = Variant(std::forward<T>(value));
        return *this;
    }

    // Returns the value as a T; T's default value if nothing was set.
    template <class T>
    T As() const {
        return cell_->isNil() ? T() : cell_->As<T>();
    }
    const Variant& value() const { return *cell_; }
    void Bind(std::shared_ptr<Variant> variable) { cell_ = std::move(variable); }

private:
    std::shared_ptr<Variant> cell_;
};

}  // namespace engine
