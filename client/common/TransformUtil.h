// Nodes moved, handed over and found. Most callers may pass none, and then nothing happens.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace engine {
class Animator;
}

namespace client {

class TransformUtil {
public:
    // To the middle of the world, in its own size.
    static void Reset(Transform& src);
    static Vec3 RotatePointAroundPivot(const Vec3& point, const Vec3& pivot, const Quat& angle) {
        return pivot + angle * (point - pivot);
    }

    // What isn't taken over becomes zero, no rotation, or size 1.
    static void SetLocalTransform(Transform* dst, const Transform* src, bool isOffset, bool isScale, bool isRotate);
    // Local numbers stay as they are, or become the same defaults.
    static void SetParent(Transform* source, Transform* parent, bool isOffset, bool isScale, bool isRotate);
    static void SetParent(Transform* source, const Vec3& pos, const Quat& rot, Transform* parent);
    // Onto the parent's place. `isOffsetAngle` keeps the rotation in the world.
    static void DoAttach(Transform* source, Transform* parent, bool isOffsetAngle);
    static void DoDetach(Transform* source, Transform* parent);

    // The last of the children with this name.
    static Transform* FindChildByName(const Transform& root, std::string_view childName);
    // The root itself or the first below it.
    static Transform* FindChildRecursiveByName(Transform& root, std::string_view childName);

    // The heading in degrees, -180 to 180: 0 is +z, 90 is +x.
    static float Axis2Angle(const Vec3& vec) { return std::atan2(vec.x, vec.z) * kRadToDeg; }
    static float Axis2Angle(Vec2 vec) { return std::atan2(vec.x, vec.y) * kRadToDeg; }
    static void DestroyAllChildren(Transform* transform);
};

namespace CommonHelper {

// By name or "a/b" path, at every depth.
Transform* FindTransform(const Transform& root, std::string_view name);
// To what their controller says they begin with.
void ResetAnimatorParameters(Animator& animator);

}  // namespace CommonHelper
}  // namespace client
