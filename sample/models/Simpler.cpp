// Simplifies a mesh: merges the two ends of an edge into one point, the cheapest edge first. The cost of a position is
// its distance to all planes that met in the merged points: "Surface Simplification Using Quadric Error Metrics",
// Garland and Heckbert, 1997.
#include "sample/models/Simpler.h"

#include <queue>

#include "sample/models/Palette.h"

namespace sample {
namespace {

using namespace engine;

// The sum of squared distances to some planes, for any point.
struct Planes {
    std::array<double, 10> sum{};

    void Add(const Vec3& normal, const Vec3& point) {
        const double plane[] = {normal.x, normal.y, normal.z, -double(Dot(normal, point))};
        size_t place = 0;
        for (int a = 0; a < 4; ++a)
            for (int b = a; b < 4; ++b) sum[place++] += plane[a] * plane[b];
    }
    void Add(const Planes& other) {
        for (size_t i = 0; i < sum.size(); ++i) sum[i] += other.sum[i];
    }
    double At(const Vec3& p) const {
        const double x = p.x, y = p.y, z = p.z;
        const auto& s = sum;
        return s[0] * x * x + 2 * s[1] * x * y + 2 * s[2] * x * z + 2 * s[3] * x + s[4] * y * y + 2 * s[5] * y * z +
               2 * s[6] * y + s[7] * z * z + 2 * s[8] * z + s[9];
    }
    // Returns the point with the smallest sum of squared distances to the planes, or null if several points are equally
    // good.
    std::optional<Vec3> Least() const {
        const Vec3 a{float(sum[0]), float(sum[1]), float(sum[2])}, b{float(sum[1]), float(sum[4]), float(sum[5])},
            c{float(sum[2]), float(sum[5]), float(sum[7])}, d{-float(sum[3]), -float(sum[6]), -float(sum[8])};
        const float whole = Dot(a, Cross(b, c));
        if (std::fabs(whole) < 0.01f) return std::nullopt;
        return Vec3{Dot(d, Cross(b, c)), Dot(a, Cross(d, c)), Dot(a, Cross(b, d))} / whole;
    }
};

struct Point {
    Vec3 position;
    Planes planes;
    Color color;  // sum over all corners that were merged into this point
    float corners = 0;
    Vec4 boneWeights, bones;
    int joined = 0;  // increases when the point is merged with another; shows that a `Move` was calculated before that

    Color look() const { return color * (1 / corners); }
};

// Returns how differently two points follow the bones: 0 if their weights are the same, 1 if they share no bone.
float ShareOfOtherBones(const Point& a, const Point& b) {
    auto weightIn = [](const Point& point, float bone) {
        const Vec4 &w = point.boneWeights, &i = point.bones;
        return (i.x == bone ? w.x : 0) + (i.y == bone ? w.y : 0) + (i.z == bone ? w.z : 0) + (i.w == bone ? w.w : 0);
    };
    float shared = 0;
    std::array bones{a.bones.x, a.bones.y, a.bones.z, a.bones.w};
    const auto end = std::unique(bones.begin(), (std::sort(bones.begin(), bones.end()), bones.end()));
    for (auto bone = bones.begin(); bone != end; ++bone) shared += std::min(weightIn(a, *bone), weightIn(b, *bone));
    return 1 - shared;
}

class Simplifier {
public:
    explicit Simplifier(const MeshData& mesh) : isBody_(!mesh.boneWeights.empty()) {
        // index of the point at each position; positions are in tenths of a millimetre
        std::map<std::tuple<long, long, long>, int> known;
        auto step = [](float value) { return std::lround(value * 10000); };
        std::vector<int> pointOf;
        for (size_t i = 0; i < mesh.positions.size(); ++i) {
            const Vec3& at = mesh.positions[i];
            const auto [place, isNew] = known.try_emplace({step(at.x), step(at.y), step(at.z)}, int(points_.size()));
            if (isNew) points_.push_back({at});
            Point& point = points_[size_t(place->second)];
            point.color = point.color + mesh.colors[i];
            ++point.corners;
            if (isBody_) {
                point.boneWeights = mesh.boneWeights[i];
                point.bones = mesh.boneIndices[i];
            }
            pointOf.push_back(place->second);
        }
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3)
            triangles_.push_back({pointOf[size_t(mesh.indices[i])], pointOf[size_t(mesh.indices[i + 1])],
                                  pointOf[size_t(mesh.indices[i + 2])]});
        std::erase_if(triangles_, [&](const Triangle& t) { return IsFlat(t); });
        for (const Triangle& triangle : triangles_)
            for (int point : triangle) At(point).planes.Add(NormalOf(triangle), At(point).position);
        HoldRims();
    }

    void Simplify(float error) {
        error_ = error;
        for (const Triangle& triangle : triangles_) Consider(triangle);
        while (!moves_.empty()) {
            const Move move = moves_.top();
            moves_.pop();
            if (At(move.from).joined + At(move.to).joined == move.joined && !TurnsOver(move)) Join(move);
        }
    }

    MeshData Finish() const {
        MeshData mesh;
        for (const Triangle& triangle : triangles_)
            for (int point : triangle) {
                mesh.indices.push_back(int(mesh.positions.size()));
                const Point& at = points_[size_t(point)];
                mesh.positions.push_back(at.position);
                mesh.normals.push_back(SoftNormal(point, NormalOf(triangle)));
                mesh.colors.push_back(at.look().withAlpha(1));
                mesh.uvs[0].push_back({at.position.x, at.position.z});
                if (isBody_) {
                    mesh.boneWeights.push_back(at.boneWeights);
                    mesh.boneIndices.push_back(at.bones);
                }
            }
        mesh.parts = {{0, int(mesh.indices.size())}};
        return mesh;
    }
    bool empty() const { return triangles_.empty(); }

private:
    using Triangle = std::array<int, 3>;
    struct Move {
        int from = -1, to = -1;
        Vec3 place;
        double cost = 0;
        int joined = 0;  // sum of both points' `joined` when this move was calculated

        // so that the cheapest move is on top of the queue
        bool operator<(const Move& other) const { return cost > other.cost; }
    };

    Point& At(int point) { return points_[size_t(point)]; }
    Vec3 NormalOf(const Triangle& t) const {
        const Vec3 &a = points_[size_t(t[0])].position, &b = points_[size_t(t[1])].position,
                   &c = points_[size_t(t[2])].position;
        return Cross(b - a, c - a).normalized();
    }
    bool IsFlat(const Triangle& t) const {
        return t[0] == t[1] || t[1] == t[2] || t[2] == t[0] || NormalOf(t) == Vec3::zero;
    }
    static bool Has(const Triangle& triangle, int point) {
        return std::find(triangle.begin(), triangle.end(), point) != triangle.end();
    }

    // Adds planes along the edges where the surface ends, or turns back on itself as a cloak with two sides does. Without
    // them, shrinking it there would cost nothing.
    void HoldRims() {
        std::multimap<std::pair<int, int>, Vec3> sides;  // with the normals of their triangles
        for (const Triangle& triangle : triangles_)
            for (size_t i = 0; i < 3; ++i) sides.insert({{triangle[i], triangle[(i + 1) % 3]}, NormalOf(triangle)});
        for (const Triangle& triangle : triangles_) {
            const Vec3 normal = NormalOf(triangle);
            for (size_t i = 0; i < 3; ++i) {
                const int a = triangle[i], b = triangle[(i + 1) % 3];
                const auto [begin, end] = sides.equal_range({b, a});
                if (std::any_of(begin, end, [&](auto& each) { return Dot(each.second, normal) > -0.9f; })) continue;
                const Vec3 outward = Cross(At(b).position - At(a).position, normal).normalized();
                for (int corner : {a, b}) At(corner).planes.Add(outward, At(a).position);
            }
        }
    }

    void Consider(const Triangle& triangle) {
        for (size_t side = 0; side < 3; ++side)
            if (const Move move = BestPlace(triangle[side], triangle[(side + 1) % 3]);
                move.cost < double(error_) * double(error_))
                moves_.push(move);
    }

    void Join(const Move& move) {
        Point &from = At(move.from), &to = At(move.to);
        if (SqrDistance(move.place, from.position) < SqrDistance(move.place, to.position)) {
            to.boneWeights = from.boneWeights;
            to.bones = from.bones;
        }
        to.position = move.place;
        to.planes.Add(from.planes);
        to.color = to.color + from.color;
        to.corners += from.corners;
        // Invalidates all earlier moves of both points.
        to.joined = from.joined = from.joined + to.joined + 1;
        for (Triangle& triangle : triangles_) std::replace(triangle.begin(), triangle.end(), move.from, move.to);
        std::erase_if(triangles_, [&](const Triangle& t) { return Has(t, move.to) && IsFlat(t); });
        for (const Triangle& triangle : triangles_)
            if (Has(triangle, move.to)) Consider(triangle);
    }

    Move BestPlace(int from, int to) {
        Planes all = At(from).planes;
        all.Add(At(to).planes);
        const Vec3 &a = At(from).position, &b = At(to).position, middle = (a + b) * 0.5f;
        Move best{from, to, middle, all.At(middle)};
        auto consider = [&](const Vec3& place) {
            if (const double cost = all.At(place); cost < best.cost) best = {from, to, place, cost};
        };
        consider(a);
        consider(b);
        if (const std::optional<Vec3> least = all.Least(); least && Distance(*least, middle) < Distance(a, b))
            consider(*least);
        // prefers the shorter of two equally good edges
        best.cost = std::max(best.cost, 0.0) + 1e-9 * double(SqrDistance(a, b));
        // Makes it expensive to merge points of different colours or bones. That keeps coloured details such as belts,
        // and lets elbows and knees still bend.
        constexpr float maxColor = 0.3f, astray = 0.1f;
        const double color = double(error_ * Difference(At(from).look(), At(to).look()) / maxColor),
                     bend = double(isBody_ ? astray * ShareOfOtherBones(At(from), At(to)) : 0);
        best.cost += color * color + bend * bend;
        best.joined = At(from).joined + At(to).joined;
        return best;
    }

    bool TurnsOver(const Move& move) {
        const Vec3 from = At(move.from).position, to = At(move.to).position;
        auto moved = [&](const Triangle& triangle) {
            return Has(triangle, move.from) != Has(triangle, move.to);  // a triangle with both points vanishes
        };
        std::vector<std::pair<const Triangle*, Vec3>> before;
        for (const Triangle& triangle : triangles_)
            if (moved(triangle)) before.emplace_back(&triangle, NormalOf(triangle));
        At(move.from).position = At(move.to).position = move.place;
        const bool turns = std::any_of(before.begin(), before.end(),
                                       [&](auto& each) { return Dot(NormalOf(*each.first), each.second) < 0.2f; });
        At(move.from).position = from;
        At(move.to).position = to;
        return turns;
    }

    // Averages the normals of all triangles at a point that face in a similar direction, so that sharp edges stay
    // sharp.
    Vec3 SoftNormal(int point, const Vec3& normal) const {
        constexpr float sharp = 0.4f;
        Vec3 sum;
        for (const Triangle& triangle : triangles_)
            if (Has(triangle, point))
                if (const Vec3 other = NormalOf(triangle); Dot(other, normal) > sharp) sum += other;
        return sum.normalized();
    }

    std::vector<Point> points_;
    std::vector<Triangle> triangles_;
    std::priority_queue<Move> moves_;
    float error_ = 0;
    const bool isBody_;
};

}  // namespace

void AddSimpler(MeshData& mesh, float error) {
    constexpr float visible = 3.0f / 720;  // share of the picture's height: an error of three pixels at 720 lines
    Simplifier simplifier(mesh);
    simplifier.Simplify(error);
    if (simplifier.empty()) return;
    const float size = 2 * std::max({mesh.bounds.extents.x, mesh.bounds.extents.y, mesh.bounds.extents.z});
    mesh.simpler.push_back({simplifier.Finish(), size * visible / error});
    MeshData& made = mesh.simpler.back().mesh;
    made.bounds = mesh.bounds;
    made.boneNames = mesh.boneNames;
    made.bindPoses = mesh.bindPoses;
}

void AddSimplerBody(MeshData& mesh) {
    for (float error : {0.015f, 0.03f}) AddSimpler(mesh, error);
}

}  // namespace sample
