/*
 * Copies the vertices of several batches into one mesh and draws it with the settings of the first
 * batch. Fit tells whether two batches can go together; Draw empties the lists, calls Add for each
 * entry and passes the result to the painter. An entry's index is also its bone number, so
 * matrices must be added in the order of the entries.
 */
#include "engine/render/SmallMeshes.h"

namespace engine {
namespace {

constexpr int maxCorners = 400;

bool IsSmall(const DrawBatch& batch) {
    const Mesh& mesh = *batch.mesh;
    // Counts the vertices of the whole mesh, since Add copies all of them even if the batch draws
    // one part.
    return mesh.vertexCount() <= maxCorners && mesh.topology == Topology::Triangles &&
           batch.subMesh < mesh.subMeshCount() && mesh.Fault().empty();
}

// Each kind of data must be present in both meshes or in neither. Otherwise the joined list would
// be shorter than the positions, and vertices would get the values of others.
bool HaveTheSameLists(const Mesh& a, const Mesh& b) {
    const auto agree = [](const auto& x, const auto& y) { return x.empty() == y.empty(); };
    bool same = agree(a.normals(), b.normals()) && agree(a.tangents(), b.tangents()) && agree(a.colors(), b.colors());
    for (int set = 0; set < Mesh::uvSets; ++set) same &= agree(a.uvs(set), b.uvs(set));
    return same;
}

template <class T>
void Append(std::vector<T>& all, const std::vector<T>& more) {
    all.insert(all.end(), more.begin(), more.end());
}

}  // namespace

bool SmallMeshes::Fit(const DrawBatch& a, const DrawBatch& b) {
    return IsSmall(a) && IsSmall(b) && HaveTheSameLists(*a.mesh, *b.mesh);
}

void SmallMeshes::Add(Mesh& all, const DrawBatch& batch, size_t bone) {
    const Mesh& mesh = *batch.mesh;
    const Mesh::Lists lists = all.Edit();
    const int first = int(lists.positions.size());
    // Shifts the corners past the vertices already there: after 10 vertices, corner 2 becomes 12.
    for (const int corner : mesh.Triangles(batch.subMesh)) lists.indices.push_back(first + corner);
    Append(lists.positions, mesh.positions());
    Append(lists.normals, mesh.normals());
    Append(lists.tangents, mesh.tangents());
    Append(lists.colors, mesh.colors());
    for (int set = 0; set < Mesh::uvSets; ++set) Append(lists.uvs[size_t(set)], mesh.uvs(set));
    // Resizing fills only the new places, so earlier vertices keep their bone. Each vertex hangs
    // on one bone with full weight.
    weights_.resize(lists.positions.size(), {1, 0, 0, 0});
    bones_.resize(lists.positions.size(), {float(bone), 0, 0, 0});
    const Matrix4& place = batch.object.matrix;
    // Bone 2 takes rows 6 to 8. The fourth row of the matrix isn't stored.
    for (int row = 0; row < 3; ++row) matrices_.push_back({place(row, 0), place(row, 1), place(row, 2), place(row, 3)});
}

// Needs at least one entry and at most `most`, and all of them must fit together.
void SmallMeshes::Draw(Painter& painter, std::span<const DrawList::Entry> entries) {
    Strong<Mesh>& all = meshes_[turn_++ % meshes_.size()];
    if (!all) {
        all = MakeAsset<Mesh>();
        all->MarkDynamic();
    }
    const Mesh::Lists lists = all->Edit();
    lists.positions.clear();
    lists.normals.clear();
    lists.tangents.clear();
    lists.colors.clear();
    for (std::vector<Vec2>& set : lists.uvs) set.clear();
    lists.indices.clear();
    weights_.clear();
    bones_.clear();
    matrices_.clear();
    for (size_t i = 0; i < entries.size(); ++i) Add(*all, *entries[i].batch, i);
    all->SetBones(weights_, bones_);
    // `lists` refers to the mesh's own lists, so the size includes what Add appended.
    all->SetPart(0, {0, int(lists.indices.size())});
    DrawBatch together = *entries[0].batch;
    together.mesh = all.get();
    together.subMesh = 0;
    together.bones = {matrices_, Constants::NextStamp()};
    together.object.layer.y = 1;  // tells the shader that each bone is an object of its own
    // The copied batch still has the first entry's stamp, though its object values have just
    // changed.
    together.objectStamp = Constants::NextStamp();
    painter.Draw(together);
}

}  // namespace engine
