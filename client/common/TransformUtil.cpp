/*
 * Places, reparents, finds and destroys scene nodes. The functions that reparent change the parent
 * first and write local values afterwards, since those are relative to the new parent. The
 * searches return null if nothing matches, and their order decides which of several nodes with the
 * same name wins.
 */
#include "client/common/TransformUtil.h"

#include "engine/animation/Animator.h"

namespace client {

void TransformUtil::Reset(Transform& src) {
    // Position and rotation are set in world space, but the scale is local, so a scaled parent
    // still affects the size.
    src.SetPosition(Vec3::zero);
    src.SetRotation(Quat::identity);
    src.SetLocalScale(Vec3::one);
}

void TransformUtil::SetLocalTransform(Transform* dst, const Transform* src, bool isOffset, bool isScale,
                                      bool isRotate) {
    if (!dst || !src) return;
    dst->SetLocalPosition(isOffset ? src->localPosition() : Vec3::zero);
    dst->SetLocalRotation(isRotate ? src->localRotation() : Quat::identity);
    dst->SetLocalScale(isScale ? src->localScale() : Vec3::one);
}

void TransformUtil::SetParent(Transform* source, Transform* parent, bool isOffset, bool isScale, bool isRotate) {
    if (!source) return;
    source->SetParent(parent, Placement::Local);
    // With the node as its own source, values whose flag is set are written back unchanged and the
    // others are reset.
    SetLocalTransform(source, source, isOffset, isScale, isRotate);
}

void TransformUtil::SetParent(Transform* source, const Vec3& pos, const Quat& rot, Transform* parent) {
    if (!source) return;
    source->SetParent(parent, Placement::Local);
    source->SetLocalPosition(pos);
    source->SetLocalRotation(rot);
}

void TransformUtil::DoAttach(Transform* source, Transform* parent, bool isOffsetAngle) {
    if (!source || !parent) return;
    source->SetParent(parent);
    source->SetLocalPosition(Vec3::zero);
    if (!isOffsetAngle) source->SetLocalRotation(Quat::identity);
}

void TransformUtil::DoDetach(Transform* source, Transform* parent) {
    // `parent` is the new parent here, so passing null leaves the node where it is.
    if (!source || !parent) return;
    source->SetParent(parent);
    source->SetLocalRotation(Quat::identity);
}

Transform* TransformUtil::FindChildByName(const Transform& root, std::string_view childName) {
    for (int i = root.childCount(); i-- > 0;)
        if (root.Child(i).name() == childName) return &root.Child(i);
    return nullptr;
}

Transform* TransformUtil::FindChildRecursiveByName(Transform& root, std::string_view childName) {
    if (root.name() == childName) return &root;
    // Depth first: the whole subtree of one child is searched before the next child.
    for (Transform* child : root.children())
        if (Transform* found = FindChildRecursiveByName(*child, childName)) return found;
    return nullptr;
}

void TransformUtil::DestroyAllChildren(Transform* transform) {
    if (!transform) return;
    // Counts down, so the remaining indices stay valid even if a child leaves the list at once.
    for (int i = transform->childCount(); i-- > 0;) Destroy(transform->Child(i).sceneObject());
}

Transform* CommonHelper::FindTransform(const Transform& root, std::string_view name) {
    // Each level tries the whole path from its own node, which is how "a/b" is found deeper down.
    if (Transform* found = root.Find(name)) return found;
    for (Transform* child : root.children())
        if (Transform* found = FindTransform(*child, name)) return found;
    return nullptr;
}

void CommonHelper::ResetAnimatorParameters(Animator& animator) {
    for (const AnimatorParameter& parameter : animator.parameters())
        if (parameter.type == ParameterType::Trigger)
            animator.ResetTrigger(parameter.name);
        else
            animator.SetFloat(parameter.name, parameter.initial);
}

}  // namespace client
