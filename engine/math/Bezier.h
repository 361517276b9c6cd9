// Evaluates the cubic Bezier curve from p to q with the control points a and b. V: a number or a vector. t may lie
// outside of 0 to 1.
#pragma once

namespace engine {

template <class V>
V Bezier(const V& p, const V& a, const V& b, const V& q, float t) {
    const float u = 1 - t;
    return p * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + q * (t * t * t);
}

}  // namespace engine
