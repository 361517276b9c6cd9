// Converts numbers from glTF's conventions to those of the engine, whose x axis is reversed.
#pragma once

#include "engine/math/Color.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Quat.h"

namespace packing {

inline engine::Vec3 Turned(const engine::Vec3& v) {
    return {-v.x, v.y, v.z};
}
inline engine::Quat Turned(const engine::Quat& q) {
    return {q.x, -q.y, -q.z, q.w};
}
inline engine::Matrix4 Turned(engine::Matrix4 matrix) {
    for (int i = 0; i < 4; ++i) matrix(0, i) = -matrix(0, i);
    for (int i = 0; i < 4; ++i) matrix(i, 0) = -matrix(i, 0);
    return matrix;
}

// glTF stores the amount of light, the engine the brightness that people see, as in textures (sRGB).
inline engine::Color FromLinear(const engine::Color& color) {
    const auto convert = [](double light) {  // with the precision of doubles, 1 stays exactly 1
        return float(light <= 0.0031308 ? light * 12.92 : 1.055 * std::pow(light, 1 / 2.4) - 0.055);
    };
    return {convert(color.r), convert(color.g), convert(color.b), color.a};
}

// Returns the numbers as vectors, rotations, colours or matrices.
template <class T>
std::vector<T> Group(const std::vector<float>& numbers) {
    std::vector<T> list(numbers.size() * sizeof(float) / sizeof(T));
    if (!list.empty()) std::memcpy(static_cast<void*>(list.data()), numbers.data(), numbers.size() * sizeof(float));
    return list;
}

}  // namespace packing
