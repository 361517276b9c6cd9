// Builds models from simple bodies, with a colour for each corner.
//
//     Shape tree;
//     tree.Lathe({{0, 0.2f}, {2, 0.1f}}, bark);
//     tree.Blob({0, 3, 0}, {1.2f, 1, 1.2f}, leaves, 0.15f);
//     WriteGenerated(folder / "Tree.mesh", tree.Finish().Write());
#pragma once

#include "engine/content/MeshData.h"
#include "engine/math/Quat.h"
#include "engine/math/Random.h"

namespace sample {

using namespace engine;

class Shape {
public:
    struct Ring {
        float height, radius;
    };

    // Position and rotation of everything that is added from now on.
    Vec3 offset;
    Quat turn;

    // A box with flat faces. `top` is the colour of its upper side.
    void Box(const Vec3& center, const Vec3& size, const Color& color, const Color& top);
    void Box(const Vec3& center, const Vec3& size, const Color& color) { Box(center, size, color, color * 1.08f); }
    // A roof along x, with two slopes and two gables.
    void Roof(const Vec3& center, const Vec3& size, const Color& color, const Color& gable);
    // A round body through these rings, from bottom to top.
    void Lathe(std::initializer_list<Ring> rings, const Color& color, int sides = 9, const Vec3& base = {});
    // An uneven ball, darker at the bottom.
    void Blob(const Vec3& center, const Vec3& radii, const Color& color, float roughness);
    // Adds ground: a grid with these lines in both directions. `look` returns the height and colour of a place.
    void Field(const std::vector<float>& lines, const std::function<std::pair<float, Color>(float x, float z)>& look);

    void Quad(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d, const Color& color);
    void Triangle(const Vec3& a, const Vec3& b, const Vec3& c, const Color& color);

    MeshData Finish();

private:
    int Corner(const Vec3& position, const Vec3& normal, const Color& color);
    // `ring` is the number of corners in each ring of a round body: the first and the last of them are at the same place.
    void SmoothNormals(size_t firstCorner, size_t firstIndex, int ring = 0);

    MeshData mesh_;
    Random chance_{7};
};

}  // namespace sample
