/*
 * Poses a mesh by its bones, in two ways. For drawing, Prepare writes one matrix per bone into a
 * palette that all batches of the renderer use; Bake blends the vertices on the processor and
 * stores them in another mesh. Both pair bone i with bind pose i, and both let a missing bone
 * follow the renderer's own object.
 */
#include "engine/render/SkinnedMeshRenderer.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Transform.h"
#include "engine/render/Render.h"

namespace engine {

SkinnedMeshRenderer::SkinnedMeshRenderer() {
    preparesItself_ = true;
}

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

// Bounds set by hand win. Otherwise the mesh's box must be brought into the space of
// boundsTransform(): if the root bone is among the bones, its bind pose does that. If not, the box
// is returned as it is.
Bounds SkinnedMeshRenderer::localBounds() {
    if (ownBounds_) return *ownBounds_;
    Mesh* mesh = drawnMesh();
    if (!mesh) return {};
    for (size_t i = 0; i < std::min(bones_.size(), mesh->bindPoses().size()); ++i)
        if (rootBone_ && bones_[i] == rootBone_) return mesh->bounds().Transformed(mesh->bindPoses()[i]);
    return mesh->bounds();
}

// Returns the matrix for the vertices of a bone. If the bone is missing, they are drawn at the renderer's own object.
Matrix4 SkinnedMeshRenderer::BoneMatrix(size_t index) const {
    // The bind pose takes a vertex from the mesh's space to the bone's, and the bone takes it to
    // the world. A mesh must be set, and for an existing bone the index must be below the number
    // of bind poses.
    const Transform* bone = index < bones_.size() ? bones_[index].get() : nullptr;
    return bone ? bone->localToWorld() * mesh()->bindPoses()[index] : transform().localToWorld();
}

using Float4 = float __attribute__((vector_size(16)));

// Writes the first three rows of a * b. Neither matrix may contain a perspective projection.
static void PutRows(const Matrix4& a, const Matrix4& b, Vec4* rows) {
    // Relies on Matrix4 storing its sixteen floats column by column.
    Float4 columns[4], result[4];
    std::memcpy(columns, a.data(), sizeof columns);
    for (int i = 0; i < 4; ++i)
        result[i] =
            columns[0] * b.m[size_t(i) * 4] + columns[1] * b.m[size_t(i) * 4 + 1] + columns[2] * b.m[size_t(i) * 4 + 2];
    // The last row of `b` is taken as 0, 0, 0, 1, so the translation of `a` enters only the last
    // column.
    result[3] += columns[3];
    for (int row = 0; row < 3; ++row) rows[row] = {result[0][row], result[1][row], result[2][row], result[3][row]};
}

void SkinnedMeshRenderer::Prepare(const Camera&) {
    // Batches without bone values are new and need the palette, even if it was already computed at
    // this moment.
    const bool rebuilt = !batches_.empty() && batches_[0].bones.values.empty();
    // Several cameras may ask at the same moment; only the first request does the work.
    if ((std::exchange(moment_, Render::moment()) == Render::moment() && !rebuilt) || !mesh()) return;
    const std::vector<Matrix4>& poses = mesh()->bindPoses();
    const size_t count = std::min(poses.size(), maxBones);
    // Three rows for each bone, so 40 bones take 120. The list is never empty, since empty values
    // mark new batches above.
    palette_.resize(std::max<size_t>(1, count) * 3);
    // Bones are scattered in memory, so all of them are prefetched before the first one is read.
    std::array<const Transform*, maxBones> found;
    for (size_t i = 0; i < count; ++i) {
        found[i] = i < bones_.size() ? bones_[i].get() : nullptr;
        if (found[i]) found[i]->Prefetch();
    }
    for (size_t i = 0; i < count; ++i)
        PutRows(found[i] ? found[i]->localToWorld() : transform().localToWorld(),
                found[i] ? poses[i] : Matrix4::identity, &palette_[i * 3]);
    const Constants bones{palette_, Constants::NextStamp()};
    // The batches share one palette and therefore one stamp.
    for (DrawBatch& batch : batches_) batch.bones = bones;
}

void SkinnedMeshRenderer::Bake(Mesh& baked) const {
    // `baked` must not be the renderer's own mesh, which is read only after this. Without a mesh
    // or bones, it stays empty.
    baked.Clear();
    if (!mesh() || bones_.empty()) return;
    const Mesh& source = *mesh();
    // Leaves out the object's scale, which therefore remains in the baked positions.
    const Matrix4 toObject = Matrix4::TRS(transform().position(), transform().rotation(), Vec3::one).inverse();
    std::vector<Matrix4> matrices;
    for (size_t i = 0; i < source.bindPoses().size(); ++i) matrices.push_back(toObject * BoneMatrix(i));
    std::vector<Vec3> positions = source.positions(), normals = source.normals();
    // Vertices beyond the end of the weights or indices keep their original position.
    for (size_t i = 0; i < positions.size() && i < source.boneWeights().size() && i < source.boneIndices().size();
         ++i) {
        const Vec4 &weights = source.boneWeights()[i], &indices = source.boneIndices()[i];
        Vec3 position, normal;
        for (auto [weight, index] : {std::pair(weights.x, indices.x),
                                     {weights.y, indices.y},
                                     {weights.z, indices.z},
                                     {weights.w, indices.w}}) {
            if (weight == 0 || index < 0 || size_t(index) >= matrices.size()) continue;
            // A weighted sum: weights of 0.75 and 0.25 on bones that put the vertex at y 2 and y 4
            // give 2.5. The weights are used as stored, without scaling them to a sum of 1.
            position += matrices[size_t(index)].Point(positions[i]) * weight;
            if (i < normals.size()) normal += matrices[size_t(index)].Vector(normals[i]) * weight;
        }
        positions[i] = position;
        // Blending and scaled bones change the length of a normal.
        if (i < normals.size()) normals[i] = normal.normalized();
    }
    baked.SetIndices(source.indices(), source.subMeshes());
    baked.SetNormals(std::move(normals));
    for (int set = 0; set < Mesh::uvSets; ++set) baked.SetUvs(set, source.uvs(set));
    baked.SetColors(source.colors());
    baked.SetPositions(std::move(positions));
}

}  // namespace engine
