// A little person, built by rule: a skinned mesh on a skeleton.
//
//     Figure hero = Figure::Make({0, 0, 0});
//     hero.Walk(time);
#pragma once

#include "engine/render/SkinnedMeshRenderer.h"
#include "sample/scenes/Kit.h"

namespace sample {

struct Figure {
    enum Bone {
        Hips,
        Chest,
        Head,
        LeftArm,
        LeftHand,
        RightArm,
        RightHand,
        LeftLeg,
        LeftFoot,
        RightLeg,
        RightFoot,
        Bones
    };

    Ref<SceneObject> object;
    Ref<SkinnedMeshRenderer> body;

    static Figure Make(const Vec3& position, const Strong<Material>& material = nullptr);
    static Mesh& mesh();
    Transform& bone(Bone which) const { return *body->bones()[size_t(which)]; }
    void Walk(float time) const;
    // Walks by itself.
    void KeepWalking(float phase = 0) const;
};

}  // namespace sample
