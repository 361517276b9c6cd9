/*
 * Joins the meshes of several renderers into one mesh in the root's space, while each renderer
 * remains and draws its own range of submeshes. Combine collects the suitable renderers as pieces,
 * sorts them by material, appends their meshes to a Common and finally gives each renderer the
 * finished mesh with its range. The vertices are stored relative to the root, so the pieces keep
 * the arrangement they have at the time of the call.
 */
#include "engine/render/StaticBatching.h"

#include "engine/core/SceneObject.h"
#include "engine/render/SkinnedMeshRenderer.h"

namespace engine {
namespace {

// `first` serves only as the key for sorting; `firstSubMesh` and `bounds` are filled in when the
// piece is added.
struct Piece {
    MeshRenderer* renderer;
    Material* first;
    int firstSubMesh;
    Bounds bounds;  // in the root's space
};

// The lists of the joined mesh. Normals, tangents, colours and each set of uvs are either empty or
// as long as the positions after each Add.
struct Common {
    std::vector<Vec3> positions, normals;
    std::vector<Vec4> tangents;
    std::vector<Color> colors;
    std::array<std::vector<Vec2>, Mesh::uvSets> uvs;
    std::vector<int> indices;
    std::vector<SubMesh> subMeshes;

    // Appends a piece's vertex data of one kind, such as its normals. If only other pieces have such data, `missing` is
    // stored for each vertex of this piece.
    template <class T, class Change>
    static void Append(std::vector<T>& to, const std::vector<T>& from, size_t before, size_t count, const T& missing,
                       Change change) {
        if (from.empty() && to.empty()) return;
        // Fills in for earlier pieces without such data. If 4 vertices without colours are
        // followed by 3 with them, the list grows to 4 whites, then to 7 entries. A later piece of
        // 5 without colours is padded to 12 below.
        to.resize(before, missing);
        for (const T& value : from) to.push_back(change(value));
        to.resize(before + count, missing);
    }

    void Add(const Mesh& mesh, const Matrix4& matrix) {
        const size_t before = positions.size(), count = mesh.positions().size();
        const bool mirrored = matrix.determinant() < 0;
        // The inverse transpose keeps normals perpendicular to their surface even if the scale is
        // uneven.
        const Matrix4 forNormals = matrix.inverse().transposed();
        auto keep = [](const auto& value) { return value; };
        Append(normals, mesh.normals(), before, count, Vec3::up,
               [&](const Vec3& normal) { return forNormals.Vector(normal).normalized(); });
        Append(tangents, mesh.tangents(), before, count, Vec4{1, 0, 0, 1}, [&](const Vec4& tangent) {
            const Vec3 turned = matrix.Vector(tangent.xyz()).normalized();
            // Mirroring flips the direction that shaders derive from normal and tangent, so the
            // sign in w flips too.
            return Vec4{turned.x, turned.y, turned.z, mirrored ? -tangent.w : tangent.w};
        });
        Append(colors, mesh.colors(), before, count, Color::white, keep);
        for (int set = 0; set < Mesh::uvSets; ++set)
            Append(uvs[size_t(set)], mesh.uvs(set), before, count, Vec2{}, keep);
        for (const Vec3& position : mesh.positions()) positions.push_back(matrix.Point(position));
        for (int part = 0; part < mesh.subMeshCount(); ++part) {
            const std::span<const int> triangles = mesh.Triangles(part);
            // Each part keeps a range of its own, so that it can still be drawn with its own
            // material.
            subMeshes.push_back({int(indices.size()), int(triangles.size())});
            // For a mirrored piece, the corners 3, 4, 5 are read as 5, 4, 3. The other pieces keep
            // their order.
            for (size_t i = 0; i < triangles.size(); ++i) {
                // Mirroring reverses the winding, which is undone here.
                const size_t corner = mirrored ? i - i % 3 + 2 - i % 3 : i;
                indices.push_back(triangles[corner] + int(before));
            }
        }
    }

    // Moves the lists into the mesh, so it must come after the last Add and can run only once.
    Strong<Mesh> Finish() {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetName("static batch");
        mesh->SetPositions(std::move(positions));
        mesh->SetNormals(std::move(normals));
        mesh->SetTangents(std::move(tangents));
        mesh->SetColors(std::move(colors));
        for (int set = 0; set < Mesh::uvSets; ++set) mesh->SetUvs(set, std::move(uvs[size_t(set)]));
        mesh->SetIndices(std::move(indices), std::move(subMeshes));
        return mesh;
    }
};

// Skinned meshes stay out because their bones move the vertices, and pieces of an earlier batch
// because they have already joined one. Meshes that are missing, faulty or not made of triangles
// are skipped as well.
bool CanJoin(MeshRenderer& renderer) {
    Mesh* mesh = renderer.mesh();
    return mesh && mesh->Fault().empty() && mesh->topology == Topology::Triangles && !renderer.isStaticPiece() &&
           !dynamic_cast<SkinnedMeshRenderer*>(&renderer);
}

}  // namespace

void StaticBatching::Combine(SceneObject& root) {
    std::vector<SceneObject*> objects;
    for (MeshRenderer* renderer : root.GetComponentsInChildren<MeshRenderer>())
        objects.push_back(&renderer->sceneObject());
    Combine(objects, root);
}

void StaticBatching::Combine(std::span<SceneObject* const> objects, SceneObject& root) {
    std::vector<Piece> pieces;
    for (SceneObject* object : objects)
        for (MeshRenderer* renderer : object->GetComponents<MeshRenderer>())
            if (CanJoin(*renderer)) pieces.push_back({renderer, renderer->sharedMaterial(), 0, {}});
    // A single piece has nothing to join, so its renderer is left unchanged.
    if (pieces.size() < 2) return;
    // Sorted by material, since neighbours with the same material can be drawn in one call.
    std::stable_sort(pieces.begin(), pieces.end(), [](const Piece& a, const Piece& b) {
        // A piece without a material counts as id 0. Pieces with equal ids keep the order in which
        // they were found.
        return (a.first ? a.first->instanceId() : 0) < (b.first ? b.first->instanceId() : 0);
    });
    Common common;
    const Matrix4 toRoot = root.transform().worldToLocal();
    for (Piece& piece : pieces) {
        const Matrix4 matrix = toRoot * piece.renderer->transform().localToWorld();
        // Must be read before Add appends the piece's own parts. If the first two pieces have 2
        // and 1 submeshes, the first three pieces start at 0, 2 and 3.
        piece.firstSubMesh = int(common.subMeshes.size());
        piece.bounds = piece.renderer->mesh()->bounds().Transformed(matrix);
        common.Add(*piece.renderer->mesh(), matrix);
    }
    const Strong<Mesh> mesh = common.Finish();
    // Needs a second loop, since the mesh exists only after all pieces are added. Each renderer
    // gets a strong reference to it.
    for (const Piece& piece : pieces)
        piece.renderer->JoinStaticBatch(
            {mesh, piece.firstSubMesh, piece.renderer->mesh()->subMeshCount(), &root.transform(), piece.bounds});
}

}  // namespace engine
