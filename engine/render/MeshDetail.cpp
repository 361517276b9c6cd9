#include "engine/render/MeshDetail.h"

namespace engine {
namespace {

std::unordered_map<const Mesh*, MeshDetail>& All() {
    static auto& all = *new std::unordered_map<const Mesh*, MeshDetail>;
    return all;
}

}  // namespace

const MeshDetail* MeshDetail::Of(const Mesh& mesh) {
    const auto found = All().find(&mesh);
    return found == All().end() ? nullptr : &found->second;
}
void MeshDetail::SetSimpler(Mesh& mesh, std::vector<Simpler> simpler) {
    All()[&mesh].simpler = std::move(simpler);
}
void MeshDetail::SetBlocks(const Mesh& mesh, std::vector<Bounds> blocks) {
    if (!blocks.empty())
        All()[&mesh].blocks = std::move(blocks);
    else if (const auto found = All().find(&mesh); found != All().end())
        found->second.blocks.clear();
}

// Takes the entry out of the table before destroying it: that may destroy its simpler meshes, which then call this
// function, too.
void MeshDetail::Forget(const Mesh& mesh) {
    const auto node = All().extract(&mesh);
}

std::vector<Bounds> MeshDetail::BlocksOf(const Mesh& mesh) {
    constexpr size_t step = size_t(blockSize) * 3, least = 8;
    const std::vector<int>& indices = mesh.indices();
    std::vector<Bounds> blocks;
    if (indices.size() < least * step || mesh.changesOften() || mesh.subMeshCount() != 1 ||
        mesh.topology != Topology::Triangles || !mesh.Fault().empty())
        return blocks;
    // Room for shaders that move the vertices, such as for waves or wind.
    const Vec3 slack = mesh.bounds().extents * 0.02f;
    for (size_t first = 0; first < indices.size(); first += step) {
        Vec3 low = mesh.positions()[size_t(indices[first])], high = low;
        for (size_t i = first; i < std::min(first + step, indices.size()); ++i) {
            low = Min(low, mesh.positions()[size_t(indices[i])]);
            high = Max(high, mesh.positions()[size_t(indices[i])]);
        }
        blocks.push_back(Bounds::MinMax(low - slack, high + slack));
    }
    return blocks;
}

}  // namespace engine
