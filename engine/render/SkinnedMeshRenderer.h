// Draws a mesh that is deformed by bones: a character, or a part such as a coat that uses the same skeleton.
//
//     coat.SetMesh(mesh);
//     coat.SetBones(body.bones());        // in the order of the mesh's bind poses
//     coat.SetRootBone(body.rootBone());
//
// The mesh is drawn where its bones are, wherever its own object is. Without bones, nothing is drawn.
#pragma once

#include "engine/core/Transform.h"
#include "engine/render/Renderer.h"

namespace engine {

enum class SkinQuality { Auto = 0, Bone1 = 1, Bone2 = 2, Bone4 = 4 };
BOOST_DESCRIBE_ENUM(SkinQuality, Auto, Bone1, Bone2, Bone4)

class SkinnedMeshRenderer : public MeshRenderer {
public:
    static constexpr size_t maxBones = 256;

    SkinQuality quality = SkinQuality::Auto;

    const std::vector<Ref<Transform>>& bones() const { return bones_; }
    void SetBones(std::vector<Ref<Transform>> bones);
    // The transform that the bounds follow. Null: the renderer's own object.
    Transform* rootBone() const { return rootBone_.get(); }
    void SetRootBone(Transform* bone);
    // Sets the bounding box, in the root bone's space. Until then, the mesh's bounds are used.
    void SetLocalBounds(const Bounds& bounds);

    // Writes the mesh in its current pose into `baked`. The object's scale is already applied: draw the result with
    // only the position and rotation of this object.
    void Bake(Mesh& baked) const;

    BOOST_DESCRIBE_CLASS(SkinnedMeshRenderer, (MeshRenderer), (quality), (), (bones_, rootBone_, ownBounds_))

    SkinnedMeshRenderer();

protected:
    Mesh* drawnMesh() override { return bones_.empty() ? nullptr : mesh(); }
    Bounds localBounds() override;
    Transform& boundsTransform() override { return rootBone_ ? *rootBone_ : transform(); }
    void Prepare(const Camera& camera) override;

private:
    Matrix4 BoneMatrix(size_t index) const;

    std::vector<Ref<Transform>> bones_;
    Ref<Transform> rootBone_;
    std::optional<Bounds> ownBounds_;
    std::vector<Vec4> palette_;  // three matrix rows for each bone
    uint64_t moment_ = 0;
};

}  // namespace engine
