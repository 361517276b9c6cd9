// Helpers that move, reparent and find scene nodes. Most of them do nothing if they are called with null.
#pragma once

#include "client/Common.h"
#include "engine/core/SceneObject.h"

namespace engine {
class Animator;
}

namespace client {

class TransformUtil {
public:
    // Resets position and rotation to zero and the scale to 1.
    static void Reset(Transform& src);
    static Vec3 RotatePointAroundPivot(const Vec3& point, const Vec3& pivot, const Quat& angle) {
        return pivot + angle * (point - pivot);
    }

    // Copies local position, scale and rotation from `src` to `dst`. Those whose flag is false are reset to their
    // defaults instead.
    static void SetLocalTransform(Transform* dst, const Transform* src, bool isOffset, bool isScale, bool isRotate);
    // Makes `source` a child of `parent`. It keeps its local position, scale and rotation, but those whose flag is
    // false are reset to their defaults.
    static void SetParent(Transform* source, Transform* parent, bool isOffset, bool isScale, bool isRotate);
    static void SetParent(Transform* source, const Vec3& pos, const Quat& rot, Transform* parent);
    // Makes `source` a child of `parent`, at the parent's position. `source` takes on the parent's rotation, or keeps
    // its own world rotation if `isOffsetAngle` is set.
    static void DoAttach(Transform* source, Transform* parent, bool isOffsetAngle);
    static void DoDetach(Transform* source, Transform* parent);

    // Returns the last direct child with this name.
    static Transform* FindChildByName(const Transform& root, std::string_view childName);
    // Returns the root itself or the first descendant with this name.
    static Transform* FindChildRecursiveByName(Transform& root, std::string_view childName);

    // The heading in degrees, from -180 to 180: 0 is +z, 90 is +x.
    static float Axis2Angle(const Vec3& vec) { return std::atan2(vec.x, vec.z) * kRadToDeg; }
    static float Axis2Angle(Vec2 vec) { return std::atan2(vec.x, vec.y) * kRadToDeg; }
    static void DestroyAllChildren(Transform* transform);
};

namespace CommonHelper {

// Finds a node by name or by a path such as "a/b", at any depth.
Transform* FindTransform(const Transform& root, std::string_view name);
// Resets all parameters to the default values of the animator's controller.
void ResetAnimatorParameters(Animator& animator);

}  // namespace CommonHelper
}  // namespace client
