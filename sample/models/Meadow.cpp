// Builds the meadow behind the village: a pond between hills with woods around it, and more than a thousand plants that
// are loaded while the player walks. Rules decide where plants grow, so the map can be filled as densely as needed.
#include "client/render/grass/GrassTrunkData.h"
#include "engine/json/Json.h"
#include "sample/models/Ground.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"
#include "sample/models/Railway.h"
#include "sample/models/Shade.h"
#include "sample/models/Shape.h"
#include "sample/models/Simpler.h"
#include "sample/models/Steps.h"

namespace sample {
namespace {

constexpr float half = 80, waterLevel = -0.3f;
constexpr Vec2 pond{14, 12};

// Returns the distance to the middle of the pond relative to its shore: 0 in the middle, 1 at the shore.
float PondShare(float x, float z) {
    const Vec2 away = Vec2{x, z} - pond;
    const float around = std::atan2(away.y, away.x);
    return away.length() / (16 + 2.2f * std::sin(around * 2 + 0.6f) + 1.1f * std::sin(around * 5));
}

// Radius of the railway around the pond, some metres away from the water.
float RailRadius(float around) {
    return 1.26f * (16 + 2.2f * std::sin(around * 2 + 0.6f));
}

// Returns the distance to the nearest path. One leads from the gate in the south-west around the pond to the pier and
// on into the woods, another along the rails. The ground around the station (Railway.template.json) is a path, too.
float OffPath(float x, float z) {
    const Vec2 away = Vec2{x, z} - pond;
    const float rails = std::fabs(away.length() - RailRadius(std::atan2(away.y, away.x)));
    const float road = std::fabs(x - (-30 + 9 * std::sin(z * 0.05f + 1) + std::max(0.0f, z + 20) * 0.28f));
    const float toPier = z > 9 && z < 14 && x < -2 && x > -26 ? std::fabs(z - 11.5f - std::sin(x * 0.3f)) : 100;
    const float station = Distance(Vec2{x, z}, {14.5f, -8}) - 1.2f;
    return std::min({road, toPier, rails, station});
}

// Returns the height of the ground. The pond's banks are too steep to walk on, so that nobody gets into the water and
// can't get out again.
float HeightAt(float x, float z) {
    const float rim = std::max(0.0f, std::sqrt(x * x + z * z) - 56);
    const float calm = Clamp01((PondShare(x, z) - 1) * 1.6f) * Clamp01(OffPath(x, z) * 0.12f + 0.25f);
    const float land = rim * rim * 0.02f + rim * 0.12f + calm * (0.9f + 0.9f * Wave(x, z, 0.07f));
    return Lerp(-1.7f, land, Clamp01((PondShare(x, z) - 0.93f) * 14));
}

// Returns the point that the train reaches after this share of a lap around the pond, from 0 to 1. A lap starts at the
// station in the south and leads east first.
Vec3 RailAt(float share) {
    const float around = (share - 0.25f) * 2 * kPi;
    const Vec2 place = pond + Vec2{std::cos(around), std::sin(around)} * RailRadius(around);
    return {place.x, HeightAt(place.x, place.y), place.y};
}

std::vector<float> Lines() {
    std::vector<float> lines;
    for (float at = -half; at <= half; at += std::fabs(at + 0.01f) < 52 ? 0.8f : 2) lines.push_back(at);
    return lines;
}

MeshData Ground(const Shade& shade) {
    auto look = [&](float x, float z) {
        const float height = HeightAt(x, z), shore = PondShare(x, z);
        Color color = Lerp(grass, dryGrass, Clamp01(0.5f + 0.5f * Wave(x, z, 0.11f)));
        color = Lerp(color, leaves * 1.15f, Clamp01((1.35f - shore) * 2));
        color = Lerp(path, color, Clamp01((OffPath(x, z) - 1.1f) * 1.2f));
        color = Lerp(path * Color{0.8f, 0.85f, 0.8f, 1}, color, Clamp01((shore - 1) * 16));
        return std::pair(height, Lerp(color, color * Color{0.5f, 0.55f, 0.68f, 1}, shade.At({x, height, z})));
    };
    return GroundOf(Lines(), 1.1f, look);
}

// The water is clear at the shore and dark in the middle.
MeshData Water() {
    constexpr int sides = 48, rings = 7;
    MeshData water;
    for (int ring = 0; ring <= rings; ++ring)
        for (int side = 0; side <= sides; ++side) {
            const Vec3 way = HeadingDirection(360.0f * float(side) / sides);
            const float share = float(ring) / rings;
            float reach = 0;
            while (PondShare(pond.x + way.x * reach, pond.y + way.z * reach) < 1.03f) reach += 0.25f;
            water.positions.push_back(way * (reach * share));
            water.normals.push_back(Vec3::up);
            const Color deep{0.13f, 0.34f, 0.45f, 0.94f}, clear{0.5f, 0.76f, 0.78f, 0.45f};
            water.colors.push_back(Lerp(deep, clear, share * share * share));
            water.uvs[0].push_back({way.x * share, way.z * share});
        }
    for (int ring = 0; ring < rings; ++ring)
        for (int side = 0; side < sides; ++side) {
            const int a = ring * (sides + 1) + side, b = a + sides + 1;
            water.indices.insert(water.indices.end(), {a, b, b + 1, a, b + 1, a + 1});
        }
    water.parts = {{0, int(water.indices.size())}};
    water.bounds = Bounds::MinMax({-20, 0, -20}, {20, 0, 20});
    return water;
}

MeshData Pier() {
    Shape pier;
    for (int plank = 0; plank < 16; ++plank)
        pier.Box({0, 0, 0.5f * float(plank)}, {1.9f, 0.12f, 0.44f}, wood * (plank % 3 == 0 ? 0.94f : 1.02f));
    for (float z : {0.3f, 3.9f, 7.4f})
        for (float x : {-0.95f, 0.95f}) pier.Box({x, -0.4f, z}, {0.16f, 2.2f, 0.16f}, timber);
    return pier.Finish();
}

MeshData Birch() {
    Shape tree;
    tree.Lathe({{-0.2f, 0.2f}, {0.4f, 0.13f}, {2.4f, 0.09f}, {4.2f, 0.04f}}, {0.88f, 0.87f, 0.82f, 1}, 7);
    for (float y : {0.7f, 1.3f, 1.8f}) tree.Box({0.06f, y, 0.08f}, {0.14f, 0.05f, 0.1f}, bark * 0.6f);
    const Color light{0.56f, 0.68f, 0.3f, 1};
    tree.Blob({0, 3.9f, 0}, {0.95f, 1.3f, 0.95f}, light, 0.13f);
    tree.Blob({0.45f, 3.0f, 0.2f}, {0.65f, 0.75f, 0.65f}, light * 0.95f, 0.13f);
    tree.Blob({-0.45f, 3.2f, -0.25f}, {0.6f, 0.8f, 0.6f}, light * 1.05f, 0.13f);
    return tree.Finish();
}

// A tuft of blades that lean outward.
MeshData Blades(int count, float tall, float wide, const Color& color) {
    Shape tuft;
    Random chance(count);
    for (int i = 0; i < count; ++i) {
        const Vec3 lean = HeadingDirection(360.0f * float(i) / float(count) + chance.Range(-20.0f, 20.0f));
        const Vec3 foot = lean * chance.Range(0.02f, wide), side = Cross(lean, Vec3::up) * 0.035f;
        const Vec3 tip = foot + lean * (wide * 0.8f) + Vec3::up * (tall * chance.Range(0.7f, 1.1f));
        const Color shade = color * chance.Range(0.85f, 1.12f);
        tuft.Triangle(foot - side, tip, foot + side, shade);
        tuft.Triangle(foot + side, tip, foot - side, shade * 0.9f);
    }
    return tuft.Finish();
}

MeshData Reeds() {
    Shape reeds;
    Random chance(5);
    for (int i = 0; i < 8; ++i) {
        const Vec3 foot{chance.Range(-0.5f, 0.5f), -0.3f, chance.Range(-0.5f, 0.5f)};
        const float tall = chance.Range(1.2f, 1.9f);
        reeds.Box(foot + Vec3{0, tall / 2, 0}, {0.03f, tall, 0.03f}, leaves * 1.1f);
        if (i % 2 == 0) reeds.Box(foot + Vec3{0, tall, 0}, {0.08f, 0.28f, 0.08f}, bark);
    }
    return reeds.Finish();
}

MeshData Lily() {
    Shape lily;
    Random chance(9);
    for (int i = 0; i < 5; ++i) {
        const Vec3 at{chance.Range(-0.9f, 0.9f), 0, chance.Range(-0.9f, 0.9f)};
        lily.Lathe({{0.0f, chance.Range(0.22f, 0.36f)}, {0.02f, 0}}, leaves * chance.Range(0.9f, 1.15f), 9, at);
        if (i % 2 == 0) lily.Blob(at + Vec3{0, 0.08f, 0}, {0.11f, 0.08f, 0.11f}, blossom * 1.1f, 0.2f);
    }
    return lily.Finish();
}

// A hedge that blocks a path.
MeshData Thorns() {
    Shape thorns;
    Random chance(13);
    for (int i = 0; i < 90; ++i) {
        const Vec3 foot{chance.Range(-2.4f, 2.4f), -0.1f, chance.Range(-0.35f, 0.35f)};
        const Vec3 tip = foot + Vec3{chance.Range(-0.7f, 0.7f), chance.Range(0.7f, 1.7f), chance.Range(-0.3f, 0.3f)};
        const Vec3 side = HeadingDirection(chance.Range(0.0f, 180.0f)) * 0.06f;
        const Color shade = Color{0.3f, 0.2f, 0.26f, 1} * chance.Range(0.8f, 1.4f);
        thorns.Triangle(foot - side, tip, foot + side, shade);
        thorns.Triangle(foot + side, tip, foot - side, shade);
        if (i % 6 == 0) thorns.Blob(tip, {0.09f, 0.09f, 0.09f}, {0.95f, 0.3f, 0.35f, 1}, 0.15f);
    }
    return thorns.Finish();
}

// A tuft of grass with a height of 1 m; thousands of them are drawn. The texture coordinate rises from the foot to the
// tip.
MeshData Tuft(int blades, int joints, float wide) {
    MeshData tuft;
    Random chance(17);
    for (int i = 0; i < blades; ++i) {
        const Vec3 lean = HeadingDirection(360.0f * float(i) / float(blades) + chance.Range(-25.0f, 25.0f));
        const Vec3 foot = lean * chance.Range(0.02f, 0.16f), side = Cross(lean, Vec3::up) * wide;
        const float tall = chance.Range(0.6f, 1.0f), shade = chance.Range(0.85f, 1.1f);
        const int first = int(tuft.positions.size());
        for (int corner = 0; corner <= 2 * joints; ++corner) {
            const float up = float(corner / 2) / float(joints);
            tuft.positions.push_back(foot + lean * (up * up * 0.3f) + Vec3::up * (tall * up) +
                                     side * ((corner % 2 ? 1 : -1) * (1 - up)));
            tuft.normals.push_back(Vec3::up);
            tuft.colors.push_back({shade, shade, shade, 1});
            tuft.uvs[0].push_back({0.5f, up});
            if (corner >= 2)
                tuft.indices.insert(tuft.indices.end(), {first + corner - 2, first + corner - 1, first + corner});
        }
    }
    tuft.parts = {{0, int(tuft.indices.size())}};
    tuft.bounds = Bounds::MinMax({-0.5f, 0, -0.5f}, {0.5f, 1, 0.5f});
    return tuft;
}

// A quad with a width of 2 m, flat on the ground.
MeshData Footprint() {
    MeshData mesh;
    for (auto [x, z] : {std::pair(-1.0f, -1.0f), {-1, 1}, {1, 1}, {1, -1}}) {
        mesh.positions.push_back({x, 0, z});
        mesh.uvs[0].push_back({x * 0.5f + 0.5f, z * 0.5f + 0.5f});
    }
    mesh.indices = {0, 1, 2, 0, 2, 3};
    mesh.parts = {{0, 6}};
    mesh.bounds = Bounds::MinMax({-1, 0, -1}, {1, 0, 1});
    return mesh;
}

// ---- placing of plants

struct Kind {
    const char* name;
    int count;
    float low, high;  // range of random scales
    std::function<bool(float x, float z)> likes;
};

bool IsDry(float x, float z) {
    return PondShare(x, z) > 1.08f;
}

// Returns the kinds of trees. They keep some distance to each other and to the paths.
const std::vector<Kind>& Trees() {
    auto inWoods = [](float x, float z) { return std::sqrt(x * x + z * z) > 47 && OffPath(x, z) > 3.5f; };
    static const std::vector<Kind> trees{
        {"@map/village.ab:Fir", 110, 0.9f, 1.6f, inWoods},
        {"@map/village.ab:Oak", 34, 1.0f, 1.6f, inWoods},
        {"Birch", 42, 0.9f, 1.4f,
         [](float x, float z) { return IsDry(x, z) && OffPath(x, z) > 3 && Wave(x, z, 0.06f) > 0.35f; }},
        {"@map/village.ab:Rock", 16, 0.7f, 1.5f, [](float x, float z) { return IsDry(x, z) && OffPath(x, z) > 2.5f; }}};
    return trees;
}

const std::vector<Kind>& Plants() {
    auto open = [](float x, float z) { return IsDry(x, z) && OffPath(x, z) > 1.6f && x * x + z * z < 58 * 58; };
    static const std::vector<Kind> plants{
        {"tuft", 520, 0.8f, 1.6f, open},
        {"flowers", 330, 0.7f, 1.3f, [=](float x, float z) { return open(x, z) && Wave(z, x, 0.13f) > 0.1f; }},
        {"reeds", 130, 0.8f, 1.3f,
         [](float x, float z) { return std::fabs(PondShare(x, z) - 0.98f) < 0.04f && OffPath(x, z) > 3; }},
        {"lily", 34, 0.8f, 1.4f,
         [](float x, float z) { return PondShare(x, z) < 0.85f && PondShare(x, z) > 0.55f && std::fabs(z - 11) > 3; }}};
    return plants;
}

struct Growing {
    const Kind* kind;
    Vec3 position;
    float heading, size;
};

std::vector<Growing> Grow(const std::vector<Kind>& kinds, float apart) {
    std::vector<Growing> all;
    Random chance(21);
    for (const Kind& kind : kinds)
        for (int left = kind.count, tries = 200000; left > 0 && tries > 0; --tries) {
            const float x = chance.Range(-74.0f, 74.0f), z = chance.Range(-74.0f, 74.0f);
            const bool isCrowded = std::any_of(all.begin(), all.end(), [&](const Growing& other) {
                return SqrDistance(other.position.xz(), Vec2{x, z}) < apart * apart;
            });
            if (isCrowded || !kind.likes(x, z)) continue;
            const float y = std::max(HeightAt(x, z), PondShare(x, z) < 0.95f ? waterLevel + 0.02f : -10);
            all.push_back({&kind, {x, y, z}, chance.Range(0.0f, 360.0f), chance.Range(kind.low, kind.high)});
            --left;
        }
    return all;
}

// Returns the vector as a JSON array, rounded to two decimals.
boost::json::array Numbers(const Vec3& v) {
    auto round = [](float value) { return std::round(double(value) * 100) / 100; };
    return {round(v.x), round(v.y), round(v.z)};
}

}  // namespace

std::string MeadowScene(const std::string& scene) {
    boost::json::value document = ParseJson(scene);
    for (const Growing& tree : Grow(Trees(), 2.6f)) {
        Vec3 place = tree.position;
        for (const float heading : {0, 90, 180, 270}) {  // on a slope, the lower side must reach the ground, too
            const Vec3 side = tree.position + HeadingDirection(heading) * (0.4f * tree.size);
            place.y = std::min(place.y, HeightAt(side.x, side.z));
        }
        document.as_object()["objects"].as_array().push_back({{"template", tree.kind->name},
                                                              {"position", Numbers(place + Vec3{half, 0, half})},
                                                              {"rotation", Numbers({0, tree.heading, 0})},
                                                              {"scale", Numbers(Vec3::one * tree.size)}});
    }
    return WriteJson(document);
}

// Adds the plants, sorted by their distance to the gate, since they are loaded in this order.
std::string MeadowData(const std::string& data) {
    constexpr Vec3 gate{-50, 0, -54};
    std::vector<Growing> plants = Grow(Plants(), 0.7f);
    std::sort(plants.begin(), plants.end(), [&](const Growing& a, const Growing& b) {
        return SqrDistance(a.position, gate) < SqrDistance(b.position, gate);
    });
    boost::json::value document = ParseJson(data);
    boost::json::array chunks;
    for (const Growing& plant : plants)
        chunks.push_back({{"name", plant.kind->name},
                          {"assetBundleName", fmt::format("prop/{}.ab", plant.kind->name)},
                          {"position", Numbers(plant.position + Vec3{half, 0, half})},
                          {"rotation", Numbers({0, plant.heading, 0})},
                          {"scale", Numbers(Vec3::one * plant.size)},
                          {"activeBoundRadius", 1.5}});
    document.as_object()["SceneChunkList"] = std::move(chunks);
    return WriteJson(document);
}

// Twenty-two thousand tufts of green and dry grass, grouped in squares of 8 m. They end at the foot of the hills, as they
// would look too bright on the dark slopes.
Bytes MeadowGrass() {
    constexpr float side = 8;
    std::map<std::pair<int, int>, client::BoundingSphereData> squares;
    Random chance(33);
    for (int left = 22000; left > 0;) {
        const float x = chance.Range(-60.0f, 60.0f), z = chance.Range(-60.0f, 60.0f);
        if (std::hypot(x, z) > chance.Range(50.0f, 60.0f)) continue;
        const float dry = Wave(x, z, 0.11f), thick = Clamp01(0.55f + 0.6f * Wave(z, x, 0.09f));
        if (!IsDry(x, z) || OffPath(x, z) < 1.5f || chance.Value() > thick) continue;
        --left;
        const Vec3 place = Vec3{x, HeightAt(x, z) - 0.03f, z} + Vec3{half, 0, half};
        const float tall = chance.Range(0.22f, 0.5f) * (dry > 0.2f ? 1.35f : 1);
        client::BoundingSphereData& square = squares[{int(place.z / side), int(place.x / side)}];
        const Bounds around{place + Vec3::up * 0.3f, Vec3::one * 0.5f};
        if (square.children.empty()) square.bounds = around;
        square.bounds.Encapsulate(around);
        square.children.push_back({place,
                                   {0.9f, tall, 0.9f},
                                   Quat::Euler(0, chance.Range(0.0f, 359.0f), 0),
                                   uint8_t(dry > chance.Range(0.0f, 0.5f))});
    }
    std::vector<client::BoundingSphereData> all;
    for (auto& [square, data] : squares) all.push_back(std::move(data));
    return client::GrassTrunkData::Write(all);
}

Strong<AnimationClip> MeadowRide() {
    return Railway([](float share) { return RailAt(share) + Vec3{half, 0, half}; }).Round(24);
}

std::vector<std::pair<std::string, MeshData>> MeadowMeshes(const std::string& scene) {
    std::vector<std::pair<std::string, MeshData>> all;
    all.emplace_back("map/meadow.ab/Rails", Railway(RailAt).Rails());
    all.emplace_back("map/meadow.ab/Train", Railway::Train());
    all.emplace_back("map/meadow.ab/Platform", Railway::Platform());
    all.emplace_back("map/meadow.ab/Shelter", Railway::Shelter());
    all.emplace_back("map/meadow.ab/MeadowGround", Ground(Shade(scene)));
    all.emplace_back("map/meadow.ab/Water", Water());
    all.emplace_back("map/meadow.ab/Pier", Pier());
    all.emplace_back("map/meadow.ab/GrassNear", Tuft(5, 3, 0.033f));
    all.emplace_back("map/meadow.ab/GrassFar", Tuft(4, 1, 0.055f));
    all.emplace_back("map/meadow.ab/Footprint", Footprint());
    all.emplace_back("map/meadow.ab/Birch", Birch());
    all.emplace_back("prop/tuft.ab/Tuft", Blades(9, 0.5f, 0.2f, dryGrass * 0.95f));
    all.emplace_back("prop/reeds.ab/Reeds", Reeds());
    all.emplace_back("effect/thorns.ab/Thorns", Thorns());
    all.emplace_back("prop/lily.ab/Lily", Lily());
    const std::map<std::string, std::vector<float>> errors{{"map/meadow.ab/Birch", {0.08f, 0.15f}},
                                                           {"prop/reeds.ab/Reeds", {0.015f, 0.05f, 0.1f}},
                                                           {"prop/lily.ab/Lily", {0.015f, 0.05f, 0.1f}}};
    for (auto& [name, mesh] : all)
        if (auto known = errors.find(name); known != errors.end())
            for (float error : known->second) AddSimpler(mesh, error);
    return all;
}

void WriteMeadowSteps(const fs::path& target) {
    WriteSteps(target / "map/meadow.ab/Steps.data.json", int(2 * half), [](float x, float z) {
        if (x > 75 && x < 84 && std::fabs(z - 91.8f) < 1.3f) return Underfoot::Wood;  // the pier
        return OffPath(x - half, z - half) < 1.5f ? Underfoot::Path : Underfoot::Grass;
    });
}

}  // namespace sample
