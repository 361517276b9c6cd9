#include "engine/math/Gradient.h"

namespace engine {
namespace {

template <class Key, class V>
V Sample(const std::vector<Key>& keys, V Key::* value, float time, GradientMode mode, V none) {
    if (keys.empty()) return none;
    auto next = std::lower_bound(keys.begin(), keys.end(), time, [](const Key& k, float t) { return k.time < t; });
    if (next == keys.end()) return keys.back().*value;
    if (next == keys.begin() || mode == GradientMode::Fixed) return (*next).*value;
    const Key& last = next[-1];
    return Lerp(last.*value, (*next).*value, InverseLerp(last.time, next->time, time));
}

}  // namespace

Color Gradient::Evaluate(float time) const {
    return Sample(colorKeys, &GradientColorKey::color, time, mode, Color::white)
        .withAlpha(Sample(alphaKeys, &GradientAlphaKey::alpha, time, mode, 1.0f));
}

}  // namespace engine
