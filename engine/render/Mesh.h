// Triangles with what belongs to their corners.
//
//     Strong<Mesh> mesh = MakeAsset<Mesh>();
//     mesh->SetPositions({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
//     mesh->SetTriangles({0, 1, 2});                     // clockwise seen from their front
//
// Material i of a renderer draws sub-mesh i. Lists other than the positions are empty or as long as they. A mesh whose
// parts contradict each other is reported once and drawn as a bright box.
#pragma once

#include "engine/core/Asset.h"
#include "engine/math/Color.h"
#include "engine/math/Shapes.h"
#include "engine/render/Texture.h"

namespace engine {

struct MeshData;

struct SubMesh {
    int firstIndex = 0, indexCount = 0;
};

class Mesh : public Asset {
public:
    static constexpr int uvSets = 4;

    static Strong<Mesh> From(MeshData data);
    ~Mesh() override;
    // Shared ones that always exist: one metre, centred; the quad faces -z, the plane (10 x 10) lies on the ground, the
    // capsule is 2 high.
    static Mesh& cube();
    static Mesh& sphere();
    static Mesh& quad();
    static Mesh& plane();
    static Mesh& capsule();

    const std::vector<Vec3>& positions() const { return positions_; }
    const std::vector<Vec3>& normals() const { return normals_; }
    const std::vector<Vec4>& tangents() const { return tangents_; }
    const std::vector<Color>& colors() const { return colors_; }
    const std::vector<Vec2>& uvs(int set = 0) const { return uvs_[size_t(set)]; }
    int vertexCount() const { return int(positions_.size()); }
    void SetPositions(std::vector<Vec3> positions, bool measure = true);  // measuring the bounds, too
    void SetNormals(std::vector<Vec3> normals);
    void SetTangents(std::vector<Vec4> tangents);
    void SetColors(std::vector<Color> colors);
    void SetUvs(int set, std::vector<Vec2> uvs);

    // Each figure's corner hangs on up to four bones: their weights, and their places in the bone list as floats.
    const std::vector<Vec4>& boneWeights() const { return boneWeights_; }
    const std::vector<Vec4>& boneIndices() const { return boneIndices_; }
    void SetBones(std::vector<Vec4> weights, std::vector<Vec4> indices);
    // From the mesh's space to each bone's, in the pose it was built in.
    const std::vector<Matrix4>& bindPoses() const { return bindPoses_; }
    void SetBindPoses(std::vector<Matrix4> poses) { bindPoses_ = std::move(poses); }

    int subMeshCount() const { return int(subMeshes_.size()); }
    void SetSubMeshCount(int count);
    const SubMesh& subMesh(int index) const { return subMeshes_[size_t(index)]; }
    const std::vector<SubMesh>& subMeshes() const { return subMeshes_; }
    std::span<const int> Triangles(int subMesh = 0) const;
    const std::vector<int>& indices() const { return indices_; }  // of all sub-meshes, one after the other
    void SetTriangles(std::vector<int> triangles, int subMesh = 0);
    void SetIndices(std::vector<int> indices, std::vector<SubMesh> subMeshes);

    // For who rewrites parts every frame: the lists themselves. Bounds and lengths are the caller's matter.
    struct Lists {
        std::vector<Vec3>&positions, &normals;
        std::vector<Vec4>& tangents;
        std::vector<Color>& colors;
        std::array<std::vector<Vec2>, uvSets>& uvs;
        std::vector<int>& indices;
    };
    Lists Edit() {
        Touch();
        return {positions_, normals_, tangents_, colors_, uvs_, indices_};
    }
    void SetPart(int subMesh, const SubMesh& part) { subMeshes_[size_t(subMesh)] = part; }

    const Bounds& bounds() const { return bounds_; }
    void SetBounds(const Bounds& bounds);
    void RecalculateBounds();
    void RecalculateNormals();
    void Clear();
    // Tells the device to expect new contents in most frames.
    void MarkDynamic() { changesOften_ = true; }
    bool changesOften() const { return changesOften_; }
    bool hasChanged() const { return stale_; }  // since it was last drawn
    Topology topology = Topology::Triangles;

    // For who draws. 0 when there is nothing to draw; a broken mesh gives the stand-in's number, see `drawn`.
    GpuId gpu();
    // This one, or the stand-in.
    const Mesh& drawn() const { return broken_ ? cube() : *this; }
    bool broken() const { return broken_; }
    std::string Fault() const;                     // what contradicts itself; empty when it can be drawn
    uint32_t version() const { return version_; }  // grows when its bounds or parts change
    static uint64_t boundsChanges;                 // grows when any mesh's version does

    BOOST_DESCRIBE_CLASS(Mesh, (Asset), (), (), ())

protected:
    void Dispose() override;

private:
    void Touch() { stale_ = true; }
    void Free();

    std::vector<Vec3> positions_, normals_;
    std::vector<Vec4> tangents_, boneWeights_, boneIndices_;
    std::vector<Color> colors_;
    std::array<std::vector<Vec2>, uvSets> uvs_;
    std::vector<int> indices_;
    std::vector<SubMesh> subMeshes_{1};
    std::vector<Matrix4> bindPoses_;
    Bounds bounds_;
    GpuHandle gpu_;
    uint32_t version_ = 0;
    bool changesOften_ = false, stale_ = true, broken_ = false;
};

}  // namespace engine
