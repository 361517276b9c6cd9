#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Render.h"

namespace engine {

SkinnedMeshRenderer::SkinnedMeshRenderer() { preparesItself_ = true; }

void SkinnedMeshRenderer::SetBones(std::vector<Ref<Transform>> bones) {
    bones_ = std::move(bones);
    Changed();
}
void SkinnedMeshRenderer::SetRootBone(Transform* bone) {
    rootBone_ = bone;
    Changed();
}
void SkinnedMeshRenderer::SetLocalBounds(const Bounds& bounds) {
    ownBounds_ = bounds;
    Changed();
}

Bounds SkinnedMeshRenderer::localBounds() {
    if (ownBounds_) return *ownBounds_;
    Mesh* mesh = drawnMesh();
    if (!mesh) return {};
    for (size_t i = 0; i < std::min(bones_.size(), mesh->bindPoses().size()); ++i)
        if (rootBone_ && bones_[i] == rootBone_) return mesh->bounds().Transformed(mesh->bindPoses()[i]);
    return mesh->bounds();
}

// A missing bone leaves its part where the object is.
Matrix4 SkinnedMeshRenderer::BoneMatrix(size_t index) const {
    const Transform* bone = index < bones_.size() ? bones_[index].get() : nullptr;
    return bone ? bone->localToWorld() * mesh()->bindPoses()[index] : transform().localToWorld();
}

// The first three rows of a * b, both without perspective.
static void PutRows(const Matrix4& a, const Matrix4& b, Vec4* rows) {
    for (int row = 0; row < 3; ++row) {
        const float x = a(row, 0), y = a(row, 1), z = a(row, 2);
        rows[row] = {x * b.m[0] + y * b.m[1] + z * b.m[2], x * b.m[4] + y * b.m[5] + z * b.m[6], x * b.m[8] + y * b.m[9] + z * b.m[10],
                     x * b.m[12] + y * b.m[13] + z * b.m[14] + a(row, 3)};
    }
}

void SkinnedMeshRenderer::Prepare(const Camera&) {
    if (std::exchange(moment_, Render::moment()) == Render::moment() || !mesh()) return;
    const std::vector<Matrix4>& poses = mesh()->bindPoses();
    const size_t count = std::min(poses.size(), mostBones);
    palette_.resize(std::max<size_t>(1, count) * 3);
    for (size_t i = 0; i < count; ++i) {
        const Transform* bone = i < bones_.size() ? bones_[i].get() : nullptr;
        PutRows(bone ? bone->localToWorld() : transform().localToWorld(), bone ? poses[i] : Matrix4::identity, &palette_[i * 3]);
    }
    const Constants bones{palette_, Constants::NextStamp()};
    for (DrawBatch& batch : batches_) batch.bones = bones;
}

void SkinnedMeshRenderer::Bake(Mesh& baked) const {
    baked.Clear();
    if (!mesh() || bones_.empty()) return;
    const Mesh& source = *mesh();
    const Matrix4 toObject = Matrix4::TRS(transform().position(), transform().rotation(), Vec3::one).inverse();
    std::vector<Matrix4> matrices;
    for (size_t i = 0; i < source.bindPoses().size(); ++i) matrices.push_back(toObject * BoneMatrix(i));
    std::vector<Vec3> positions = source.positions(), normals = source.normals();
    for (size_t i = 0; i < positions.size() && i < source.boneWeights().size() && i < source.boneIndices().size(); ++i) {
        const Vec4 &weights = source.boneWeights()[i], &indices = source.boneIndices()[i];
        Vec3 position, normal;
        for (auto [weight, index] : {std::pair(weights.x, indices.x), {weights.y, indices.y}, {weights.z, indices.z}, {weights.w, indices.w}}) {
            if (weight == 0 || index < 0 || size_t(index) >= matrices.size()) continue;
            position += matrices[size_t(index)].Point(positions[i]) * weight;
            if (i < normals.size()) normal += matrices[size_t(index)].Vector(normals[i]) * weight;
        }
        positions[i] = position;
        if (i < normals.size()) normals[i] = normal.normalized();
    }
    baked.SetIndices(source.indices(), source.subMeshes());
    baked.SetNormals(std::move(normals));
    for (int set = 0; set < Mesh::uvSets; ++set) baked.SetUvs(set, source.uvs(set));
    baked.SetColors(source.colors());
    baked.SetPositions(std::move(positions));
}

}  // namespace engine
