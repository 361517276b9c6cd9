// Applies clips to the bones and fields of one object. Shared by animators, `Animation` and cut-scenes.
//
//     pose.Begin(transform());                // bones rest where they are now
//     pose.Add(walk, 0.4f, 0.75f);            // 0.4 seconds in, at three quarters of its weight
//     pose.Sample();                          // any thread
//     pose.Write();                           // main thread; afterwards `pose` is ready for the next frame
//
// A channel that no added clip has ever animated is never written: a clip that only turns a bone leaves its position
// and scale to other code. Other channels return to their rest pose when no clip animates them. Fields blend among the
// clips that animate them, and keep their value while these clips have less than half of the weight.
#pragma once

#include <bitset>

#include "engine/animation/AnimationClip.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"

namespace engine {

struct BonePose {
    Vec3 position, scale = Vec3::one;
    Quat rotation;
};

class ClipPose {
public:
    // The paths of the bones that a layer moves, with all below them; empty: all bones.
    using Mask = std::vector<std::string>;

    // Starts anew with the bones below `root`, after returning the previous bones to their rest pose. There is one mask
    // for each layer; a layer without a mask moves all bones.
    void Begin(Transform& root, std::vector<Mask> masks = {});
    // Looks up the clip's bones before it is first added, to learn their rest pose.
    void Prepare(AnimationClip& clip) { BindingOf(clip); }
    // Updates the rest pose of bones that other code has moved since the last Write: their current pose becomes the
    // rest pose.
    void TakeRest();

    // Clips of one layer are blended with each other, then applied over the layers below. Add layers in ascending
    // order.
    void Add(AnimationClip& clip, float time, float weight, int layer = 0);
    void Sample();
    void Write();

private:
    struct FieldTarget {
        // identifies the field by the path of its object, the component and the field's name
        std::array<std::string, 3> name;
        Ref<SceneObject> object;
        Ref<Component> component;
        std::function<void(float)> write;
    };
    struct Binding {
        Strong<AnimationClip> clip;  // held, so that no other clip can get the same address
        std::vector<int> bones;
        std::vector<int> fields;
        const KeyRhythms* rhythms = nullptr;  // set when the clip is played, since the first search for them takes long
        int version = 0;                      // version of the clip when it was read
    };
    struct Part {
        const Binding* binding;
        float time, weight;
        int layer;
    };
    // A node of the hierarchy whose matrix is computed here: a bone, or an object between two bones. Parents come
    // before their children. The first joint is the anchor (see TakeAnchor): it is never written, and only provides the
    // matrix above all others.
    struct Joint {
        Ref<Transform> transform;
        int parent = -1, bone = -1;
        size_t boneChildren = 0;
    };

    Binding& BindingOf(AnimationClip& clip);
    int BoneAt(const std::string& path, size_t guess);
    void Note(int bone, const BoneMotion& motion);
    int FieldAt(const FieldMotion& motion);
    FieldTarget FindField(const FieldMotion& motion) const;
    void TakeAnchor();
    int JointOf(Transform& transform);
    static const Matrix4& PlaceOf(const Joint& joint);

    void SampleLayer(std::span<const Part> parts);
    void SampleFull(const Part& part);
    void PlaceJoints();
    bool Moves(int layer, int bone) const;

    void WriteBones();
    bool LeaveUnmoved(size_t bone, const Transform& transform);
    void WriteFields(std::span<const Part> parts);

    Ref<Transform> root_;
    std::vector<Mask> masks_;
    std::vector<Ref<Transform>> bones_;
    std::vector<std::string> paths_;
    std::vector<BonePose> rest_;
    std::vector<std::bitset<3>> moved_;     // by bone: whether any clip animates its position, rotation, scale
    std::vector<std::vector<bool>> moves_;  // for each layer with a mask: whether it moves each bone
    std::vector<FieldTarget> fields_;
    std::unordered_map<AnimationClip*, Binding> bindings_;
    std::vector<Part> parts_;
    std::vector<BonePose> pose_;
    std::vector<Joint> joints_;
    std::vector<Matrix4> places_;  // matrices of the joints in the world
    bool anchored_ = false;        // whether the matrix of the first joint is up to date in this frame
    int beginnings_ = 0;
};

}  // namespace engine
