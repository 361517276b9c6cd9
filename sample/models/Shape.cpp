#include "sample/models/Shape.h"

namespace sample {

int Shape::Corner(const Vec3& position, const Vec3& normal, const Color& color) {
    mesh_.positions.push_back(offset + turn * position);
    mesh_.normals.push_back(turn * normal);
    mesh_.colors.push_back(color.withAlpha(1));
    mesh_.uvs[0].push_back({position.x, position.z});
    return int(mesh_.positions.size()) - 1;
}

void Shape::Triangle(const Vec3& a, const Vec3& b, const Vec3& c, const Color& color) {
    Vec3 normal = Cross(b - a, c - a).normalized();
    for (const Vec3& corner : {a, b, c}) mesh_.indices.push_back(Corner(corner, normal, color));
}

void Shape::Quad(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d, const Color& color) {
    Triangle(a, b, c, color);
    Triangle(a, c, d, color);
}

void Shape::Box(const Vec3& center, const Vec3& size, const Color& color, const Color& top) {
    const Vec3 h = size * 0.5f;
    auto at = [&](float x, float y, float z) { return center + Vec3{x, y, z} * h; };
    Quad(at(-1, 1, -1), at(-1, 1, 1), at(1, 1, 1), at(1, 1, -1), top);
    Quad(at(-1, -1, -1), at(1, -1, -1), at(1, -1, 1), at(-1, -1, 1), color);
    Quad(at(-1, -1, -1), at(-1, 1, -1), at(1, 1, -1), at(1, -1, -1), color);
    Quad(at(1, -1, 1), at(1, 1, 1), at(-1, 1, 1), at(-1, -1, 1), color);
    Quad(at(-1, -1, 1), at(-1, 1, 1), at(-1, 1, -1), at(-1, -1, -1), color);
    Quad(at(1, -1, -1), at(1, 1, -1), at(1, 1, 1), at(1, -1, 1), color);
}

void Shape::Roof(const Vec3& center, const Vec3& size, const Color& color, const Color& gable) {
    const Vec3 h = size * 0.5f;
    Vec3 ridge0 = center + Vec3{-h.x, h.y, 0}, ridge1 = center + Vec3{h.x, h.y, 0};
    Vec3 a = center + Vec3{-h.x, -h.y, -h.z}, b = center + Vec3{h.x, -h.y, -h.z};
    Vec3 c = center + Vec3{h.x, -h.y, h.z}, d = center + Vec3{-h.x, -h.y, h.z};
    Quad(a, ridge0, ridge1, b, color);
    Quad(c, ridge1, ridge0, d, color * 0.93f);
    Triangle(d, ridge0, a, gable);
    Triangle(b, ridge1, c, gable);
    Quad(a, b, c, d, gable * 0.6f);
}

void Shape::Lathe(std::initializer_list<Ring> rings, const Color& color, int sides, const Vec3& base) {
    const size_t firstCorner = mesh_.positions.size(), firstIndex = mesh_.indices.size();
    int row = 0;
    for (const Ring& ring : rings) {
        for (int side = 0; side <= sides; ++side) {
            float around = 2 * kPi * float(side) / float(sides);
            Corner(base + Vec3{std::sin(around) * ring.radius, ring.height, std::cos(around) * ring.radius}, Vec3::up,
                   color * (0.9f + 0.1f * float(side % sides % 2)));
        }
        if (row++ == 0) continue;
        for (int side = 0; side < sides; ++side) {
            int low = int(firstCorner) + (row - 2) * (sides + 1) + side, high = low + sides + 1;
            mesh_.indices.insert(mesh_.indices.end(), {low, low + 1, high + 1, low, high + 1, high});
        }
    }
    SmoothNormals(firstCorner, firstIndex, sides + 1);
}

void Shape::Blob(const Vec3& center, const Vec3& radii, const Color& color, float roughness) {
    constexpr int rows = 7, sides = 10;
    const size_t firstCorner = mesh_.positions.size(), firstIndex = mesh_.indices.size();
    for (int row = 0; row <= rows; ++row) {
        float up = kPi * float(row) / rows;
        std::vector<float> bumps;
        for (int side = 0; side < sides; ++side) bumps.push_back(1 + chance_.Range(-roughness, roughness));
        for (int side = 0; side <= sides; ++side) {
            float around = 2 * kPi * (float(side) + 0.5f * float(row % 2)) / sides;
            Vec3 direction{std::sin(up) * std::sin(around), -std::cos(up), std::sin(up) * std::cos(around)};
            float bump = row == 0 || row == rows ? 1 : bumps[size_t(side % sides)];
            Corner(center + direction * radii * bump, direction,
                   color * (0.78f + 0.3f * (direction.y * 0.5f + 0.5f) + chance_.Range(-0.03f, 0.03f)));
        }
    }
    for (int row = 0; row < rows; ++row)
        for (int side = 0; side < sides; ++side) {
            int low = int(firstCorner) + row * (sides + 1) + side, high = low + sides + 1;
            mesh_.indices.insert(mesh_.indices.end(), {low, low + 1, high + 1, low, high + 1, high});
        }
    SmoothNormals(firstCorner, firstIndex, sides + 1);
}

// Returns the index of a square along a Hilbert curve, which keeps neighbouring squares together.
static int PlaceOnLine(int x, int z) {
    constexpr int side = 1024;
    int place = 0;
    for (int half = side / 2; half > 0; half /= 2) {
        const bool right = x & half, up = z & half;
        place += half * half * ((right ? 3 : 0) ^ int(up));
        if (up) continue;
        if (right) {
            x = side - 1 - x;
            z = side - 1 - z;
        }
        std::swap(x, z);
    }
    return place;
}

void Shape::Field(const std::vector<float>& lines, const std::function<std::pair<float, Color>(float, float)>& look) {
    const size_t firstCorner = mesh_.positions.size(), firstIndex = mesh_.indices.size();
    for (float z : lines)
        for (float x : lines) {
            auto [height, color] = look(x, z);
            Corner({x, height, z}, Vec3::up, color);
        }
    const int count = int(lines.size());
    // sorted so that neighbours are together, since large meshes are drawn in blocks
    std::vector<std::pair<int, int>> squares;
    for (int z = 0; z + 1 < count; ++z)
        for (int x = 0; x + 1 < count; ++x) squares.emplace_back(PlaceOnLine(x, z), int(firstCorner) + z * count + x);
    std::sort(squares.begin(), squares.end());
    for (auto [place, corner] : squares) {
        const int above = corner + count;
        mesh_.indices.insert(mesh_.indices.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
    }
    SmoothNormals(firstCorner, firstIndex);
}

void Shape::SmoothNormals(size_t firstCorner, size_t firstIndex, int ring) {
    auto& m = mesh_;
    std::fill(m.normals.begin() + ptrdiff_t(firstCorner), m.normals.end(), Vec3::zero);
    for (size_t i = firstIndex; i + 2 < m.indices.size(); i += 3) {
        size_t a = size_t(m.indices[i]), b = size_t(m.indices[i + 1]), c = size_t(m.indices[i + 2]);
        Vec3 normal = Cross(m.positions[b] - m.positions[a], m.positions[c] - m.positions[a]);
        for (size_t corner : {a, b, c}) m.normals[corner] += normal;
    }
    for (size_t i = firstCorner; ring > 0 && i < m.normals.size(); i += size_t(ring)) {
        Vec3 &first = m.normals[i], &last = m.normals[i + size_t(ring) - 1];
        first = last = first + last;
    }
    for (size_t i = firstCorner; i < m.normals.size(); ++i)
        m.normals[i] = m.normals[i].sqrLength() > 0 ? m.normals[i] / m.normals[i].length() : Vec3::up;
}

MeshData Shape::Finish() {
    // Removes triangles without area, which round bodies have at their ends.
    std::vector<int> indices;
    for (size_t i = 0; i + 2 < mesh_.indices.size(); i += 3) {
        const std::span<const int> triangle(&mesh_.indices[i], 3);
        auto at = [&](size_t corner) { return mesh_.positions[size_t(triangle[corner])]; };
        if (SqrDistance(at(0), at(1)) > 1e-10f && SqrDistance(at(1), at(2)) > 1e-10f &&
            SqrDistance(at(2), at(0)) > 1e-10f)
            indices.insert(indices.end(), triangle.begin(), triangle.end());
    }
    mesh_.indices = std::move(indices);
    mesh_.parts = {{0, int(mesh_.indices.size())}};
    mesh_.bounds = Bounds::MinMax(mesh_.positions.front(), mesh_.positions.front());
    for (const Vec3& position : mesh_.positions) mesh_.bounds.Encapsulate(position);
    return std::exchange(mesh_, {});
}

}  // namespace sample
