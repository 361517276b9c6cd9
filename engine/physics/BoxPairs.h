// Tests a ray against two boxes at once. Searches in trees of boxes use it to go straight into the nearer child.
//
//     const BoxPairs pairs(origin, inverse);                      // inverse = InverseOf(direction)
//     const BoxPairs::Passes passes = pairs.Test(lowA, highA, lowB, highB);
//     if (passes.enter[0] <= passes.leave[0]) ...                 // the line passes the first one
#pragma once

#include "engine/math/Vec.h"

namespace engine {

class BoxPairs {
public:
    using Float4 = float __attribute__((vector_size(16)));  // x, y, z, and one that isn't used
    struct Passes {
        float enter[2], leave[2];
        // Whether the ray enters the box no later than at `limit`.
        bool Reaches(int box, float limit) const {
            return enter[box] <= leave[box] && leave[box] >= 0 && enter[box] <= limit;
        }
    };

    BoxPairs(const Vec3& origin, const Vec3& inverse)
        : origin_{origin.x, origin.y, origin.z, 0}, inverse_{inverse.x, inverse.y, inverse.z, 0} {}

    Passes Test(Float4 lowA, Float4 highA, Float4 lowB, Float4 highB) const {
        const Float4 toLowA = (lowA - origin_) * inverse_, toHighA = (highA - origin_) * inverse_;
        const Float4 toLowB = (lowB - origin_) * inverse_, toHighB = (highB - origin_) * inverse_;
        const Float4 firstA = toHighA < toLowA ? toHighA : toLowA, lastA = toHighA < toLowA ? toLowA : toHighA;
        const Float4 firstB = toHighB < toLowB ? toHighB : toLowB, lastB = toHighB < toLowB ? toLowB : toHighB;
        // x, y and z each hold the distances for one axis: where the ray enters box A and box B, then, negated, where
        // it leaves them. The ray is inside a box only where it is inside on all axes, so the greatest of the three
        // values counts.
        const Float4 xyFirst = __builtin_shufflevector(firstA, firstB, 0, 4, 1, 5);
        const Float4 xyLast = -__builtin_shufflevector(lastA, lastB, 0, 4, 1, 5);
        const Float4 x = __builtin_shufflevector(xyFirst, xyLast, 0, 1, 4, 5);
        const Float4 y = __builtin_shufflevector(xyFirst, xyLast, 2, 3, 6, 7);
        const Float4 z = __builtin_shufflevector(__builtin_shufflevector(firstA, firstB, 2, 6, 2, 6),
                                                 -__builtin_shufflevector(lastA, lastB, 2, 6, 2, 6), 0, 1, 4, 5);
        const Float4 xy = x < y ? y : x, all = xy < z ? z : xy;
        return {{all[0], all[1]}, {-all[2], -all[3]}};
    }

private:
    Float4 origin_, inverse_;
};

}  // namespace engine
