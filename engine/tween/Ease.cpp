#include "engine/tween/Ease.h"

#include "engine/math/Scalar.h"

namespace engine {
namespace {

float Sine(float t) {
    return 1 - std::cos(t * kPi / 2);
}
template <int power>
float Power(float t) {
    float result = t;
    for (int i = 1; i < power; ++i) result *= t;
    return result;
}
float Expo(float t) {
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}
float Circ(float t) {
    return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
}
float Elastic(float t) {
    if (t <= 0 || t >= 1) return t;
    constexpr float period = 0.3f;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * kPi / period);
}
float Bounce(float t) {
    t = 1 - t;
    constexpr float n = 7.5625f, d = 2.75f;
    if (t < 1 / d) return 1 - n * t * t;
    if (t < 2 / d) return 1 - (n * (t - 1.5f / d) * (t - 1.5f / d) + 0.75f);
    if (t < 2.5f / d) return 1 - (n * (t - 2.25f / d) * (t - 2.25f / d) + 0.9375f);
    return 1 - (n * (t - 2.625f / d) * (t - 2.625f / d) + 0.984375f);
}

// Every family is defined by its "in" form; the "out" and "in-out" forms are mirrored from it.
using Form = float (*)(float);
constexpr Form forms[] = {Sine, Power<2>, Power<3>, Power<4>, Power<5>, Expo, Circ, Elastic, nullptr, Bounce};

// Moves back and forth between start and end. The kinds differ in how the swings grow or shrink on the way.
float FlashEase(Ease ease, float t, float flashes) {
    float count = std::max(1.0f, std::floor(flashes));
    float step = std::min(std::floor(t * count), count - 1);
    float inside = t * count - step;
    float wave = int(step) % 2 == 0 ? inside : 1 - inside;
    switch (ease) {
        case Ease::InFlash:
            return wave * t;
        case Ease::OutFlash:
            return int(count) % 2 == 0 ? wave * (1 - t) : 1 - (1 - wave) * (1 - t);
        case Ease::InOutFlash:
            return wave * Power<2>(t < 0.5f ? t * 2 : 2 - t * 2);
        default:
            return wave;
    }
}

}  // namespace

float Evaluate(Ease ease, float t, float overshoot) {
    if (ease <= Ease::Unset) ease = Ease::OutQuad;  // data and scripts may hold any number
    if (ease == Ease::Linear) return t;
    if (ease >= Ease::Flash) return FlashEase(ease, t, overshoot);
    int index = int(ease) - int(Ease::InSine);
    Form form = forms[index / 3];
    auto in = [&](float x, float back) { return form ? form(x) : x * x * ((back + 1) * x - back); };
    switch (index % 3) {
        case 0:
            return in(t, overshoot);
        case 1:
            return 1 - in(1 - t, overshoot);
        default: {
            float back = overshoot * 1.525f;
            return t < 0.5f ? in(t * 2, back) / 2 : 1 - in(2 - t * 2, back) / 2;
        }
    }
}

}  // namespace engine
