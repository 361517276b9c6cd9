// A triangle mesh.
//
//     Strong<Mesh> mesh = MakeAsset<Mesh>();
//     mesh->SetPositions({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
//     mesh->SetTriangles({0, 1, 2});                     // clockwise seen from their front
//
// A renderer draws sub-mesh i with its material i. The lists of vertex data other than the positions are either empty
// or equally long. A mesh with contradictory data is reported once and drawn as a magenta cube.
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
    // Built-in meshes, which always exist. They are one metre large and centred, but the plane measures 10 x 10 metres
    // and the capsule is 2 metres high. The quad faces -z, the plane lies on the ground.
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
    void SetPositions(std::vector<Vec3> positions, bool measure = true);  // `measure`: updates the bounds, too
    void SetNormals(std::vector<Vec3> normals);
    void SetTangents(std::vector<Vec4> tangents);
    void SetColors(std::vector<Color> colors);
    void SetUvs(int set, std::vector<Vec2> uvs);

    // For skinning: each vertex follows up to four bones. These are their weights, and their indices in the list of
    // bones as floats.
    const std::vector<Vec4>& boneWeights() const { return boneWeights_; }
    const std::vector<Vec4>& boneIndices() const { return boneIndices_; }
    void SetBones(std::vector<Vec4> weights, std::vector<Vec4> indices);
    // For each bone, the matrix from the mesh's space to the bone's, in the pose in which the mesh was modelled.
    const std::vector<Matrix4>& bindPoses() const { return bindPoses_; }
    void SetBindPoses(std::vector<Matrix4> poses) { bindPoses_ = std::move(poses); }

    int subMeshCount() const { return int(subMeshes_.size()); }
    void SetSubMeshCount(int count);
    const SubMesh& subMesh(int index) const { return subMeshes_[size_t(index)]; }
    const std::vector<SubMesh>& subMeshes() const { return subMeshes_; }
    std::span<const int> Triangles(int subMesh = 0) const;
    const std::vector<int>& indices() const { return indices_; }  // the indices of all sub-meshes, one after the other
    void SetTriangles(std::vector<int> triangles, int subMesh = 0);
    void SetIndices(std::vector<int> indices, std::vector<SubMesh> subMeshes);

    // Direct access to the lists, for code that rewrites parts of them in every frame. The caller must keep their
    // lengths consistent and set the bounds.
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
    // Tells the device that the content changes in most frames.
    void MarkDynamic() { changesOften_ = true; }
    bool changesOften() const { return changesOften_; }
    bool hasChanged() const { return stale_; }  // whether the mesh has changed since it was last drawn
    Topology topology = Topology::Triangles;

    // Uploads the mesh if it has changed, and returns its number on the device. Returns 0 if there is nothing to draw,
    // and the number of the replacement (see `drawn`) if the mesh is broken.
    GpuId gpu();
    // Returns this mesh, or the cube that is drawn in place of a broken one.
    const Mesh& drawn() const { return broken_ ? cube() : *this; }
    bool broken() const { return broken_; }
    std::string Fault() const;                     // describes contradictory data; empty if the mesh can be drawn
    uint32_t version() const { return version_; }  // grows when the bounds or the number of sub-meshes change
    static uint64_t boundsChanges;                 // grows when the version of any mesh does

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
