// A small person, generated in code: a skinned mesh on a skeleton.
//
//     Figure hero = Figure::Make({0, 0, 0});
//     hero.Walk(time);
#pragma once

#include "engine/animation/AnimationClip.h"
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

    static constexpr Color tunic{0.26f, 0.47f, 0.66f, 1}, trousers{0.36f, 0.28f, 0.24f, 1},
        hair{0.42f, 0.24f, 0.14f, 1};

    Ref<SceneObject> object;
    Ref<SkinnedMeshRenderer> body;

    static Figure Make(const Vec3& position, const Strong<Material>& material = nullptr);
    static Mesh& mesh();
    Transform& bone(Bone which) const { return *body->bones()[size_t(which)]; }
    void Walk(float time) const;
    // Records `pose` over time as a clip for animators and cut-scenes.
    Strong<AnimationClip> Record(float seconds, const std::function<void(float time)>& pose) const;
    // Adds a component that calls Walk every frame.
    void KeepWalking(float phase = 0) const;
};

}  // namespace sample
