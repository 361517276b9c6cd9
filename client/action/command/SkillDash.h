// What dashes and pushes share: whom they pass, and how short they may be.
#pragma once

#include "engine/math/Vec.h"

namespace client {

enum eSkillMovePass {
    ePassNone = 0,
    ePassActorButTarget = 1,
    ePassActor = 2,
    ePassTerrain = 3,
    ePassActorButTargetIsPlayer = 4
};
constexpr float shortestSkillMove = 0.05f;  // metres; less is no move

inline Vec3 DirectionTo(const Vec3& from, const Vec3& to) {
    return Distance(from, to) > 0.00001f ? (to - from).normalized() : Vec3::zero;
}

}  // namespace client
