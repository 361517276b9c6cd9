// The four corners of a quad, computed together: twelve numbers in three SIMD registers.
//
//     (Corners::From(mesh) * Corners::All(scale) + Corners::All(offset)).To(picture);
#pragma once

#include "engine/math/Vec.h"

namespace engine {

class Corners {
public:
    static Corners From(const Vec3* four) {
        Corners corners;
        std::memcpy(corners.rows_, four, sizeof rows_);
        return corners;
    }
    static Corners All(const Vec3& v) {
        return {Row{v.x, v.y, v.z, v.x}, Row{v.y, v.z, v.x, v.y}, Row{v.z, v.x, v.y, v.z}};
    }
    void To(Vec3* four) const { std::memcpy(static_cast<void*>(four), rows_, sizeof rows_); }

    friend Corners operator*(const Corners& a, const Corners& b) {
        return {a.rows_[0] * b.rows_[0], a.rows_[1] * b.rows_[1], a.rows_[2] * b.rows_[2]};
    }
    friend Corners operator+(const Corners& a, const Corners& b) {
        return {a.rows_[0] + b.rows_[0], a.rows_[1] + b.rows_[1], a.rows_[2] + b.rows_[2]};
    }
    friend Corners Min(const Corners& a, const Corners& b) {
        return {Least(a.rows_[0], b.rows_[0]), Least(a.rows_[1], b.rows_[1]), Least(a.rows_[2], b.rows_[2])};
    }
    friend Corners Max(const Corners& a, const Corners& b) {
        return {Most(a.rows_[0], b.rows_[0]), Most(a.rows_[1], b.rows_[1]), Most(a.rows_[2], b.rows_[2])};
    }

private:
    using Row = float __attribute__((vector_size(16)));
    Corners() = default;
    Corners(const Row& a, const Row& b, const Row& c) : rows_{a, b, c} {}
    static Row Least(const Row& a, const Row& b) { return a < b ? a : b; }
    static Row Most(const Row& a, const Row& b) { return a > b ? a : b; }

    Row rows_[3];
};

}  // namespace engine
