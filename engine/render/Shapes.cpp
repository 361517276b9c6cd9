// The built-in meshes.
#include "engine/render/Mesh.h"

namespace engine {
namespace {

// Gathers vertices and triangles for one mesh. Finish moves the lists out, so a Builder can't be
// used again afterwards.
struct Builder {
    std::vector<Vec3> positions, normals;
    std::vector<Vec2> uvs;
    std::vector<int> triangles;

    int Add(const Vec3& position, const Vec3& normal, Vec2 uv) {
        positions.push_back(position);
        normals.push_back(normal);
        uvs.push_back(uv);
        return int(positions.size()) - 1;
    }
    // Adds a square. `right` and `up` go from its centre to its edges, as seen from the front.
    void AddFace(const Vec3& center, const Vec3& right, const Vec3& up, const Vec3& normal) {
        // The corners run clockwise as seen from the front, starting at the lower left. If the
        // face begins at vertex 4, its triangles are 4, 5, 6 and 4, 6, 7.
        int first = Add(center - right - up, normal, {0, 0});
        Add(center - right + up, normal, {0, 1});
        Add(center + right + up, normal, {1, 1});
        Add(center + right - up, normal, {1, 0});
        for (int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
    Mesh& Finish(const char* name) {
        Strong<Mesh> mesh = MakeAsset<Mesh>();
        mesh->SetName(name);
        mesh->SetPositions(std::move(positions));
        mesh->SetNormals(std::move(normals));
        mesh->SetUvs(0, std::move(uvs));
        mesh->SetTriangles(std::move(triangles));
        // The local Strong ends here, while callers hold a plain reference for the rest of the
        // program.
        return KeepForever(mesh);
    }
};

// Builds a sphere out of rings from pole to pole, or a capsule whose halves are `stretch` apart.
Mesh& Round(const char* name, float stretch) {
    constexpr int rings = 16, sides = 24;
    Builder build;
    for (int ring = 0; ring <= rings + 1; ++ring) {
        // Rings 0 to 8 form the lower half and 9 to 17 the upper one. Rings 8 and 9 both have a
        // polar angle of 0, which lets the halves move apart.
        bool upper = ring > rings / 2;
        // there are two rings at the equator: one for each half
        float polar = kPi * (float(upper ? ring - 1 : ring) / rings - 0.5f);
        // The last vertex of a ring repeats the first one's position, with u at 0 instead of 1, so
        // that the texture doesn't run backwards across the seam.
        for (int side = 0; side <= sides; ++side) {
            float around = 2 * kPi * float(side) / sides;
            Vec3 normal{std::cos(polar) * std::sin(around), std::sin(polar), std::cos(polar) * std::cos(around)};
            // The radius is 0.5. With a stretch of 1, the halves are centred at y -0.5 and 0.5, so
            // the capsule reaches from -1 to 1.
            build.Add(normal * 0.5f + Vec3::up * (upper ? stretch / 2 : -stretch / 2), normal,
                      {1 - float(side) / sides, float(ring) / (rings + 1)});
        }
    }
    for (int ring = 0; ring <= rings; ++ring)
        for (int side = 0; side < sides; ++side) {
            // A ring has 25 vertices, so ring 1, side 2 gives low 27 and high 52, and the
            // triangles 27, 28, 53 and 27, 53, 52. The band between the equator rings becomes the
            // capsule's straight wall; in a sphere it has no height.
            int low = ring * (sides + 1) + side, high = low + sides + 1;
            for (int corner : {low, low + 1, high + 1, low, high + 1, high}) build.triangles.push_back(corner);
        }
    return build.Finish(name);
}

}  // namespace

Mesh& Mesh::cube() {
    // Built on the first call and then shared. Faces don't share vertices, since their normals
    // differ, which makes 24 in all.
    static Mesh& mesh = []() -> Mesh& {
        Builder build;
        const float h = 0.5f;
        build.AddFace({0, 0, -h}, {h, 0, 0}, {0, h, 0}, Vec3::back);
        // `right` is negative here because this face is seen from the other side; a positive one
        // would reverse its winding.
        build.AddFace({0, 0, h}, {-h, 0, 0}, {0, h, 0}, Vec3::forward);
        build.AddFace({-h, 0, 0}, {0, 0, -h}, {0, h, 0}, Vec3::left);
        build.AddFace({h, 0, 0}, {0, 0, h}, {0, h, 0}, Vec3::right);
        build.AddFace({0, h, 0}, {h, 0, 0}, {0, 0, h}, Vec3::up);
        build.AddFace({0, -h, 0}, {h, 0, 0}, {0, 0, -h}, Vec3::down);
        return build.Finish("Cube");
    }();
    return mesh;
}

Mesh& Mesh::quad() {
    static Mesh& mesh = []() -> Mesh& {
        Builder build;
        build.AddFace({}, {0.5f, 0, 0}, {0, 0.5f, 0}, Vec3::back);
        return build.Finish("Quad");
    }();
    return mesh;
}

Mesh& Mesh::plane() {
    static Mesh& mesh = []() -> Mesh& {
        Builder build;
        // Measures 10 by 10 units, as both vectors reach from the centre to an edge.
        build.AddFace({}, {5, 0, 0}, {0, 0, 5}, Vec3::up);
        return build.Finish("Plane");
    }();
    return mesh;
}

Mesh& Mesh::sphere() {
    static Mesh& mesh = Round("Sphere", 0);
    return mesh;
}

Mesh& Mesh::capsule() {
    static Mesh& mesh = Round("Capsule", 1);
    return mesh;
}

}  // namespace engine
