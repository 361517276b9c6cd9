/*
 * Holds a triangle mesh as lists in memory and uploads it only when it is needed. The vertex and
 * index setters replace data and mark the mesh as stale; gpu() then checks the lists with Fault(),
 * writes them to the device together and clears the mark. Changes of the bounds or of the number
 * of sub-meshes are counted apart from that, in version_ and the global boundsChanges, which grow
 * together. Levels of detail are kept by MeshDetail and forgotten when the positions are replaced
 * or the mesh goes away.
 */
#include "engine/render/Mesh.h"

#include "engine/content/MeshData.h"
#include "engine/core/Log.h"
#include "engine/render/MeshDetail.h"

namespace engine {

uint64_t Mesh::boundsChanges = 1;

Strong<Mesh> Mesh::From(MeshData data) {
    Strong<Mesh> mesh = MakeAsset<Mesh>();
    // Skips measuring, because the data brings its own bounds, which are set below.
    mesh->SetPositions(std::move(data.positions), false);
    mesh->SetNormals(std::move(data.normals));
    mesh->SetTangents(std::move(data.tangents));
    mesh->SetColors(std::move(data.colors));
    for (int set = 0; set < uvSets; ++set) mesh->SetUvs(set, std::move(data.uvs[size_t(set)]));
    mesh->SetBones(std::move(data.boneWeights), std::move(data.boneIndices));
    mesh->SetBindPoses(std::move(data.bindPoses));
    std::vector<SubMesh> parts;
    for (const MeshData::Part& part : data.parts) parts.push_back({part.firstIndex, part.indexCount});
    mesh->SetIndices(std::move(data.indices), std::move(parts));
    mesh->SetBounds(data.bounds);
    // The simpler meshes are built recursively in the same way. They are attached after
    // SetPositions, which would forget them.
    std::vector<MeshDetail::Simpler> simpler;
    for (MeshData::Simpler& each : data.simpler) simpler.push_back({From(std::move(each.mesh)), each.below});
    if (!simpler.empty()) MeshDetail::SetSimpler(*mesh, std::move(simpler));
    return mesh;
}

Mesh::~Mesh() {
    MeshDetail::Forget(*this);
    Free();
}

void Mesh::Free() {
    if (gpu_.id()) Device::current()->FreeGeometry(gpu_.id());
    // With the id back at 0, the destructor doesn't free the geometry again after Dispose, and
    // gpu() would make a new one.
    gpu_.Set(0);
}
void Mesh::Dispose() {
    MeshDetail::Forget(*this);
    Free();
    Asset::Dispose();
}

void Mesh::SetPositions(std::vector<Vec3> positions, bool measure) {
    positions_ = std::move(positions);
    MeshDetail::Forget(*this);  // the levels of detail describe the old shape
    if (measure) RecalculateBounds();
    Touch();
}
void Mesh::SetNormals(std::vector<Vec3> normals) {
    normals_ = std::move(normals);
    Touch();
}
void Mesh::SetTangents(std::vector<Vec4> tangents) {
    tangents_ = std::move(tangents);
    Touch();
}
void Mesh::SetColors(std::vector<Color> colors) {
    colors_ = std::move(colors);
    Touch();
}
void Mesh::SetUvs(int set, std::vector<Vec2> uvs) {
    if (set < 0 || set >= uvSets)
        throw OutOfRange(fmt::format("a mesh has texture coordinates 0 to {}, not {}", uvSets - 1, set));
    uvs_[size_t(set)] = std::move(uvs);
    Touch();
}
void Mesh::SetBones(std::vector<Vec4> weights, std::vector<Vec4> indices) {
    boneWeights_ = std::move(weights);
    boneIndices_ = std::move(indices);
    Touch();
}

// A negative count acts as 0. With parts {0, 6} and {6, 3}, a count of 1 leaves end = 6 and cuts
// the last three indices. Added sub-meshes are empty and start at the end of the index list.
void Mesh::SetSubMeshCount(int count) {
    count = std::max(0, count);
    if (count < subMeshCount()) {  // removes the triangles of the dropped sub-meshes
        subMeshes_.resize(size_t(count));
        int end = 0;
        for (const SubMesh& part : subMeshes_) end = std::max(end, part.firstIndex + part.indexCount);
        indices_.resize(size_t(end));
    }
    subMeshes_.resize(size_t(count), {int(indices_.size()), 0});
    ++version_;
    ++boundsChanges;
    Touch();
}

std::span<const int> Mesh::Triangles(int subMesh) const {
    if (subMesh < 0 || subMesh >= subMeshCount())
        throw OutOfRange(fmt::format("\"{}\" has {} sub-meshes, but no sub-mesh {}", name(), subMeshCount(), subMesh));
    const SubMesh& part = subMeshes_[size_t(subMesh)];
    return std::span<const int>(indices_).subspan(size_t(part.firstIndex), size_t(part.indexCount));
}

// Replaces one part's range within the common index list and shifts the parts behind it. With
// parts {0, 6} and {6, 3}, three new indices for sub-mesh 0 give change = -3, so that the parts
// become {0, 3} and {3, 3}. This relies on the parts lying in the list in their own order.
void Mesh::SetTriangles(std::vector<int> triangles, int subMesh) {
    Triangles(subMesh);  // throws if there is no such sub-mesh
    SubMesh& part = subMeshes_[size_t(subMesh)];
    int change = int(triangles.size()) - part.indexCount;
    auto start = indices_.begin() + part.firstIndex;
    indices_.insert(indices_.erase(start, start + part.indexCount), triangles.begin(), triangles.end());
    part.indexCount += change;
    for (size_t i = size_t(subMesh) + 1; i < subMeshes_.size(); ++i) subMeshes_[i].firstIndex += change;
    Touch();
}

void Mesh::SetIndices(std::vector<int> indices, std::vector<SubMesh> subMeshes) {
    // All parts are checked before anything is assigned, so the mesh stays as it was if this
    // throws. Adding as size_t keeps two large ints from overflowing.
    for (const SubMesh& part : subMeshes)
        if (part.firstIndex < 0 || part.indexCount < 0 ||
            size_t(part.firstIndex) + size_t(part.indexCount) > indices.size())
            throw OutOfRange(
                fmt::format("\"{}\": a sub-mesh ends after the last of {} indices", name(), indices.size()));
    indices_ = std::move(indices);
    if (subMeshes.size() != subMeshes_.size()) {
        ++version_;
        ++boundsChanges;
    }
    subMeshes_ = std::move(subMeshes);
    Touch();
}

void Mesh::RecalculateBounds() {
    Vec3 low, high;
    // Starting from a vertex instead of a fixed point keeps the box tight for a mesh far from the
    // origin.
    if (!positions_.empty()) low = high = positions_[0];
    for (const Vec3& position : positions_) {
        low = Min(low, position);
        high = Max(high, position);
    }
    SetBounds(Bounds::MinMax(low, high));
    Touch();
}

void Mesh::SetBounds(const Bounds& bounds) {
    // Equal bounds leave the counters alone, so that nothing that watches them has to react.
    if (std::memcmp(&bounds_, &bounds, sizeof bounds) == 0) return;
    bounds_ = bounds;
    ++version_;
    ++boundsChanges;
}

void Mesh::RecalculateNormals() {
    std::vector<Vec3> normals(positions_.size());
    // One or two indices left over at the end form no triangle and are ignored.
    for (size_t i = 0; i + 2 < indices_.size(); i += 3) {
        size_t a = size_t(indices_[i]), b = size_t(indices_[i + 1]), c = size_t(indices_[i + 2]);
        // A negative index becomes a huge size_t, so this one comparison skips it as well.
        if (std::max({a, b, c}) >= positions_.size()) continue;
        Vec3 normal =
            // The length of the cross product is proportional to the triangle's area, so that large triangles count
            // more.
            Cross(positions_[b] - positions_[a], positions_[c] - positions_[a]);
        normals[a] += normal;
        normals[b] += normal;
        normals[c] += normal;
    }
    for (Vec3& normal : normals) {
        float length = normal.length();
        // A vertex without triangles, or with only degenerate ones, has a sum of zero and can't be
        // normalized.
        normal = length > 0 ? normal / length : Vec3::up;
    }
    SetNormals(std::move(normals));
}

void Mesh::Clear() {
    positions_.clear();
    normals_.clear();
    tangents_.clear();
    colors_.clear();
    boneWeights_.clear();
    boneIndices_.clear();
    indices_.clear();
    for (std::vector<Vec2>& set : uvs_) set.clear();
    // Leaves one empty sub-mesh, so that SetTriangles works with its default index right
    // afterwards.
    subMeshes_.assign(1, {});
    ++version_;
    ++boundsChanges;
    RecalculateBounds();
}

// Returns the first contradiction found. Empty lists count as absent, not as wrong; the bone
// indices' values aren't checked.
std::string Mesh::Fault() const {
    size_t count = positions_.size();
    auto wrong = [&](const auto& list) { return !list.empty() && list.size() != count; };
    if (wrong(normals_) || wrong(tangents_) || wrong(colors_) || wrong(boneWeights_) || wrong(boneIndices_) ||
        std::any_of(uvs_.begin(), uvs_.end(), wrong))
        return fmt::format("its vertex lists differ in length from its {} positions", count);
    for (int index : indices_)
        if (index < 0 || size_t(index) >= count)
            return fmt::format("a triangle refers to vertex {} of only {}", index, count);
    return {};
}

// Without a device, or after the mesh was disposed, there is nothing to draw and the result is 0.
GpuId Mesh::gpu() {
    Device* device = Device::current();
    if (!device || !alive()) return 0;
    // A broken mesh has no need of another check until it changes, while an intact one without
    // geometry is uploaded even if it isn't stale.
    if (stale_ || (!gpu_.id() && !broken_)) {
        stale_ = false;
        std::string fault = Fault();
        // Only the step from intact to broken is logged. A mesh that is edited in each frame and
        // stays broken doesn't fill the log.
        const bool wasBroken = std::exchange(broken_, !fault.empty());
        if (broken_ && !wasBroken) LogError("mesh \"{}\" can't be drawn: {}", name(), fault);
        if (!broken_ && !indices_.empty()) {
            if (!gpu_.id()) gpu_.Set(device->MakeGeometry());
            GeometryData data;
            data.vertexCount = vertexCount();
            data.indices = indices_;
            data.changesOften = changesOften_;
            // Passes a list as plain floats with their number per vertex: a Vec2 of 8 bytes gives
            // 2. An empty list leaves its stream unset.
            auto put = [&](VertexAttribute kind, const auto& list) {
                if (!list.empty())
                    data.streams[size_t(kind)] = {reinterpret_cast<const float*>(list.data()),
                                                  int(sizeof(list[0]) / sizeof(float))};
            };
            put(VertexAttribute::Position, positions_);
            put(VertexAttribute::Normal, normals_);
            put(VertexAttribute::Tangent, tangents_);
            put(VertexAttribute::Color, colors_);
            // The attributes of the sets follow each other, so set 2 goes to Uv1 + 2.
            for (int set = 0; set < uvSets; ++set)
                put(VertexAttribute(int(VertexAttribute::Uv1) + set), uvs_[size_t(set)]);
            put(VertexAttribute::BoneWeights, boneWeights_);
            put(VertexAttribute::BoneIndices, boneIndices_);
            device->WriteGeometry(gpu_.id(), data);
            MeshDetail::SetBlocks(*this, MeshDetail::BlocksOf(*this));
        }
    }
    // A mesh whose indices were removed may still own geometry with old content, so the list
    // decides here, not the id.
    return broken_ ? cube().gpu() : indices_.empty() ? 0 : gpu_.id();
}

}  // namespace engine
