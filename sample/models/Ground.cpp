// Builds the simpler mesh of the ground: starts with two triangles and halves them, from the middle of the long side to
// the opposite corner, until each one is close enough to the ground that it covers. Halving a triangle also halves the
// neighbour at its long side, so that no gaps open: "Right-Triangulated Irregular Networks", Evans, Kirkpatrick and
// Townsend, 2001.
#include "sample/models/Ground.h"

#include "sample/models/Palette.h"
#include "sample/models/Shape.h"

namespace sample {
namespace {

using namespace engine;

struct Place {
    int x = 0, z = 0;
};

class Halving {
public:
    Halving(const std::vector<float>& lines, const std::function<std::pair<float, Color>(float x, float z)>& look)
        : side_(int(lines.size()) - 1), lines_(lines) {
        for (int z = 0; z <= side_; ++z)
            for (int x = 0; x <= side_; ++x) {
                const auto [height, color] = look(At(x), At(z));
                points_.push_back({height, color});
            }
        while (!std::exchange(isDone_, true)) ForBoth([this](auto... corners) { Cut(corners...); });
    }

    MeshData Finish() {
        ForBoth([this](auto... corners) { Add(corners...); });
        mesh_.parts = {{0, int(mesh_.indices.size())}};
        return std::move(mesh_);
    }

private:
    struct Point {
        float height = 0;
        Color color;
        bool isCut = false;  // whether triangles whose long side has this point in its middle are cut in two
        int corner = -1;     // index in the mesh, or -1
    };

    float At(int line) const { return lines_[size_t(std::clamp(line, 0, side_))]; }
    Point& PointAt(Place place) { return points_[size_t(place.z) * lines_.size() + size_t(place.x)]; }

    // Visits both initial triangles. A triangle is given by the ends of its long side and the opposite corner.
    void ForBoth(const std::function<void(Place, Place, Place)>& visit) const {
        visit({0, 0}, {side_, side_}, {0, side_});
        visit({side_, side_}, {0, 0}, {side_, 0});
    }
    static bool HasMiddle(Place a, Place b) { return (a.x + b.x) % 2 == 0 && (a.z + b.z) % 2 == 0; }
    static Place Middle(Place a, Place b) { return {(a.x + b.x) / 2, (a.z + b.z) / 2}; }

    bool Cut(Place a, Place b, Place corner) {
        if (!HasMiddle(a, b)) return false;
        const Place middle = Middle(a, b);
        const bool first = Cut(corner, a, middle), second = Cut(b, corner, middle);
        Point& point = PointAt(middle);
        if (!point.isCut && (first || second || LooksOther(point, PointAt(a), PointAt(b)))) {
            point.isCut = true;
            isDone_ = false;
        }
        return point.isCut;
    }

    static bool LooksOther(const Point& point, const Point& a, const Point& b) {
        constexpr float lower = 0.2f, darker = 0.08f;
        return std::fabs(point.height - (a.height + b.height) / 2) > lower ||
               Difference(point.color, Lerp(a.color, b.color, 0.5f)) > darker;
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
        Point& point = PointAt(place);
        if (point.corner >= 0) return point.corner;
        const int left = std::max(place.x - 1, 0), right = std::min(place.x + 1, side_),
                  near = std::max(place.z - 1, 0), far = std::min(place.z + 1, side_);
        const auto rise = [&](Place from, Place to, float way) {
            return (PointAt(to).height - PointAt(from).height) / way;
        };
        mesh_.positions.push_back({At(place.x), point.height, At(place.z)});
        mesh_.normals.push_back(Vec3{-rise({left, place.z}, {right, place.z}, At(right) - At(left)), 1,
                                     -rise({place.x, near}, {place.x, far}, At(far) - At(near))}
                                    .normalized());
        mesh_.colors.push_back(point.color.withAlpha(1));
        mesh_.uvs[0].push_back({At(place.x), At(place.z)});
        return point.corner = int(mesh_.positions.size()) - 1;
    }

    const int side_;
    const std::vector<float>& lines_;
    std::vector<Point> points_;
    bool isDone_ = false;
    MeshData mesh_;
};

// Returns the grid lines of the simpler mesh. `Halving` needs a power of two of squares on each side, so the squares
// are small where people walk and larger around that area.
std::vector<float> EvenLines(float half, float smallest) {
    constexpr int squares = 64, inside = 48;
    const float largest = (half - inside * smallest) / (squares - inside);
    std::vector<float> lines;
    for (int i = -squares; i <= squares; ++i) {
        const int outside = std::max(0, std::abs(i) - inside);
        lines.push_back(std::copysign(float(std::abs(i) - outside) * smallest + float(outside) * largest, float(i)));
    }
    return lines;
}

}  // namespace

MeshData GroundOf(const std::vector<float>& lines, float smallest,
                  const std::function<std::pair<float, Color>(float x, float z)>& look) {
    Shape shape;
    Random chance(3);
    shape.Field(lines, [&](float x, float z) {
        const auto [height, color] = look(x, z);
        // The hills stay plain: their grid is stretched, so that random shades would become stripes.
        const float uneven = 0.03f * Clamp01(2 - height);
        return std::pair(height, color * (1 + chance.Range(-uneven, uneven)));
    });
    MeshData ground = shape.Finish();
    // The ground always fills the picture, so distance never selects the simpler mesh. Only quality levels with a
    // `lodBias` below 0.6 do.
    const std::vector<float> evenLines = EvenLines(-lines.front(), smallest);
    ground.simpler.push_back({Halving(evenLines, look).Finish(), 0.6f});
    ground.simpler.back().mesh.bounds = ground.bounds;
    return ground;
}

}  // namespace sample
