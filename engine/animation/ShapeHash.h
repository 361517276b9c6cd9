// Tells whether lists are still those that one has looked into: where they lie and how long they are.
#pragma once

#include "engine/Common.h"

namespace engine {

// To look each time would take too long. Animators begin a new round, since scripts ran before, and so do these after.
struct ShapeRound {
    static inline int number = 0;
    ShapeRound() { ++number; }
    ~ShapeRound() { ++number; }
    ShapeRound(const ShapeRound&) = delete;
};

inline size_t HashOf(size_t shape) {
    return shape;
}
template <class T, class... More>
size_t HashOf(size_t shape, const std::vector<T>& list, const More&... more) {
    constexpr size_t spread = 0x9E3779B97F4A7C15 & std::numeric_limits<size_t>::max();
    shape = (shape ^ reinterpret_cast<uintptr_t>(list.data())) * spread;
    return HashOf((shape ^ list.size()) * spread, more...);
}

}  // namespace engine
