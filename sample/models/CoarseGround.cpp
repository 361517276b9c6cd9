// Two triangles are cut in halves, from the middle of the long side to the corner, until each shows what lies below it.
// Who is cut cuts the neighbour at that side, too, so no gaps open: "Right-Triangulated Irregular Networks", Evans,
// Kirkpatrick and Townsend, 2001.
#include "sample/models/CoarseGround.h"

namespace sample {
namespace {

using namespace engine;

constexpr int side = 256;  // a power of two

struct Place {
    int x = 0, z = 0;
    size_t index() const { return size_t(z) * (side + 1) + size_t(x); }
};

// Keeps a grid of 257 by 257 samples and marks in it which long sides are cut at their middle.
// Both triangles at a side look up the same sample, so one mark cuts both. The constructor repeats
// whole passes until one adds no mark, which must happen, as marks are never taken back. Finish
// then builds the mesh.
class Halving {
public:
    Halving(float half, const std::function<std::pair<float, Color>(float x, float z)>& look) : half_(half) {
        for (int z = 0; z <= side; ++z)
            for (int x = 0; x <= side; ++x) {
                const auto [height, color] = look(At(x), At(z));
                points_.push_back({height, color});
            }
        while (!std::exchange(isDone_, true)) ForBoth([this](auto... corners) { Cut(corners...); });
    }

    // Moves the mesh out, so it can be called only once.
    MeshData Finish() {
        ForBoth([this](auto... corners) { Add(corners...); });
        mesh_.parts = {{0, int(mesh_.indices.size())}};
        return std::move(mesh_);
    }

private:
    struct Point {
        float height = 0;
        Color color;
        bool isCut = false;  // the long side whose middle it is
        int corner = -1;     // in the mesh
    };

    float At(int line) const { return half_ * (2 * float(line) / side - 1); }
    const Point& PointAt(Place place) const { return points_[place.index()]; }

    // A triangle by the ends of its long side and the corner before it.
    static void ForBoth(const std::function<void(Place, Place, Place)>& visit) {
        visit({0, 0}, {side, side}, {0, side});
        visit({side, side}, {0, 0}, {side, 0});
    }
    // Ends one square apart, such as (0, 0) and (1, 1), have no grid point between them, and that
    // ends the recursion.
    static bool HasMiddle(Place a, Place b) { return (a.x + b.x) % 2 == 0 && (a.z + b.z) % 2 == 0; }
    static Place Middle(Place a, Place b) { return {(a.x + b.x) / 2, (a.z + b.z) / 2}; }

    bool Cut(Place a, Place b, Place corner) {
        if (!HasMiddle(a, b)) return false;
        const Place middle = Middle(a, b);
        // Both halves are tried before the test, so that its short circuit can't skip one. A cut
        // half forces a cut here, for a half exists only once its parent is divided.
        const bool first = Cut(corner, a, middle), second = Cut(b, corner, middle);
        Point& point = points_[middle.index()];
        if (!point.isCut && (first || second || LooksOther(point, PointAt(a), PointAt(b)))) {
            point.isCut = true;
            isDone_ = false;
        }
        return point.isCut;
    }

    // Compares the sample with what an uncut side would show there, the mean of its ends. Ends at
    // heights 0 and 1 with a middle of 0.7 differ by 0.2, more than 0.15, and are cut. Alpha
    // doesn't count.
    static bool LooksOther(const Point& point, const Point& a, const Point& b) {
        constexpr float lower = 0.15f, darker = 0.15f;
        const Color between = Lerp(a.color, b.color, 0.5f);
        return std::fabs(point.height - (a.height + b.height) / 2) > lower ||
               std::max({std::fabs(point.color.r - between.r), std::fabs(point.color.g - between.g),
                         std::fabs(point.color.b - between.b)}) > darker;
    }

    void Add(Place a, Place b, Place corner) {
        if (HasMiddle(a, b) && PointAt(Middle(a, b)).isCut) {
            Add(corner, a, Middle(a, b));
            Add(b, corner, Middle(a, b));
            return;
        }
        for (const Place& each : {a, corner, b}) mesh_.indices.push_back(Corner(each));
    }

    int Corner(Place place) {
        Point& point = points_[place.index()];
        // Triangles that meet here share one vertex, made at the first request.
        if (point.corner >= 0) return point.corner;
        const auto height = [&](int x, int z) {
            return PointAt({std::clamp(x, 0, side), std::clamp(z, 0, side)}).height;
        };
        // The normal comes from the neighbours on the full grid, not from the large triangles, so
        // the shading keeps slopes that the cuts leave out. Those neighbours lie two squares
        // apart, hence 2 * 2 * half_ / side.
        const float x = At(place.x), z = At(place.z), apart = 4 * half_ / side;
        mesh_.positions.push_back({x, point.height, z});
        mesh_.normals.push_back(Vec3{height(place.x - 1, place.z) - height(place.x + 1, place.z), apart,
                                     height(place.x, place.z - 1) - height(place.x, place.z + 1)}
                                    .normalized());
        mesh_.colors.push_back(point.color.withAlpha(1));
        mesh_.uvs[0].push_back({x, z});
        return point.corner = int(mesh_.positions.size()) - 1;
    }

    const float half_;
    std::vector<Point> points_;
    bool isDone_ = false;
    MeshData mesh_;
};

}  // namespace

MeshData CoarseGround(float half, const std::function<std::pair<float, Color>(float x, float z)>& look) {
    return Halving(half, look).Finish();
}

}  // namespace sample
