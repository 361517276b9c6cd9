// Builds the village: its ground and the houses, trees and other objects on it.
#include "sample/models/Ground.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"
#include "sample/models/Shade.h"
#include "sample/models/Shape.h"
#include "sample/models/Simpler.h"
#include "sample/models/Steps.h"

namespace sample {
namespace {

// Returns the height of the ground: flat where people walk, with hills around.
float HeightAt(float x, float z) {
    float away = std::max(0.0f, std::sqrt(x * x + z * z) - 26);
    return away * away * 0.012f + away * 0.09f * (1 + Wave(x, z, 0.21f));
}

float OffPath(float x, float z) {
    float road = std::fabs(x - 2.5f * std::sin(z * 0.13f)), lane = std::fabs(z - 4 - 1.5f * std::sin(x * 0.2f));
    float square = std::max(0.0f, std::sqrt(x * x + (z - 4) * (z - 4)) - 4.5f);
    return std::min({road, x < 0 ? lane + 0.5f : lane + 0.2f, square + 1.2f});
}

// Returns the ground's grid lines: half a metre apart where people walk, farther apart on the hills.
std::vector<float> GroundLines() {
    std::vector<float> lines;
    for (float at = -60; at <= 60; at += std::fabs(at + 0.01f) < 26 ? 0.5f : 2) lines.push_back(at);
    return lines;
}

MeshData Ground(const Shade& shade) {
    auto look = [&](float x, float z) {
        const float height = HeightAt(x, z);
        Color color = Lerp(grass, dryGrass, Clamp01(0.5f + 0.5f * Wave(x, z, 0.17f)));
        color = Lerp(path, color, Clamp01((OffPath(x, z) - 1.2f) * 1.4f));
        return std::pair(height, Lerp(color, color * Color{0.5f, 0.55f, 0.68f, 1}, shade.At({x, height, z})));
    };
    return GroundOf(GroundLines(), 0.55f, look);
}

MeshData RoundTree(const Color& crown) {
    Shape tree;
    tree.Lathe({{-0.2f, 0.34f}, {0.3f, 0.22f}, {1.6f, 0.16f}, {2.6f, 0.1f}}, bark);
    tree.Blob({0, 3.1f, 0}, {1.5f, 1.25f, 1.5f}, crown, 0.12f);
    tree.Blob({0.7f, 2.5f, 0.4f}, {0.9f, 0.75f, 0.9f}, crown * 0.94f, 0.12f);
    tree.Blob({-0.8f, 2.7f, -0.3f}, {0.95f, 0.8f, 0.95f}, crown * 1.04f, 0.12f);
    return tree.Finish();
}

MeshData Fir() {
    Shape tree;
    tree.Lathe({{-0.2f, 0.26f}, {1.2f, 0.16f}}, bark);
    for (int tier = 0; tier < 4; ++tier) {
        float low = 0.8f + 0.95f * float(tier), wide = 1.5f - 0.33f * float(tier);
        tree.Lathe({{low, 0.02f}, {low + 0.08f, wide}, {low + 1.5f, 0.03f}}, needles * (0.92f + 0.09f * float(tier)),
                   11);
    }
    return tree.Finish();
}

MeshData House(const Color& roof) {
    Shape house;
    house.Box({0, 0.15f, 0}, {5.3f, 0.5f, 4.3f}, stone);
    house.Box({0, 1.6f, 0}, {5, 2.5f, 4}, plaster);
    for (float x : {-2.45f, -0.85f, 0.85f, 2.45f})
        for (float z : {-2.0f, 2.0f}) house.Box({x, 1.6f, z}, {0.18f, 2.5f, 0.12f}, timber);
    for (float z : {-2.0f, 2.0f}) house.Box({0, 2.75f, z}, {5.1f, 0.18f, 0.14f}, timber);
    house.Roof({0, 3.75f, 0}, {5.9f, 2.0f, 5.2f}, roof, plaster * 0.95f);
    house.Box({0, 1.2f, -2.04f}, {0.95f, 1.9f, 0.1f}, wood, wood);  // the door
    house.Box({0.3f, 1.2f, -2.11f}, {0.08f, 0.08f, 0.08f}, glow);
    for (float x : {-1.65f, 1.65f})
        for (float side : {-1.0f, 1.0f}) {
            house.Box({x, 1.7f, 2.02f * side}, {0.95f, 0.95f, 0.08f}, timber);
            house.Box({x, 1.7f, 2.06f * side}, {0.75f, 0.75f, 0.06f}, glow, glow);
            house.Box({x, 1.7f, 2.09f * side}, {0.06f, 0.75f, 0.05f}, timber);
            house.Box({x, 1.12f, 2.14f * side}, {1.05f, 0.12f, 0.25f}, wood);
        }
    house.Box({1.6f, 4.4f, 0.9f}, {0.6f, 1.7f, 0.6f}, stone * 0.9f);
    return house.Finish();
}

MeshData Well() {
    Shape well;
    well.Lathe({{-0.1f, 0.95f}, {0.8f, 0.9f}, {0.82f, 0.66f}, {0.3f, 0.66f}}, stone, 12);
    well.Lathe({{0.45f, 0.66f}, {0.451f, 0.0f}}, water, 12);
    for (float x : {-0.85f, 0.85f}) well.Box({x, 1.3f, 0}, {0.14f, 1.5f, 0.14f}, timber);
    well.Box({0, 1.85f, 0}, {1.7f, 0.1f, 0.1f}, wood);
    well.Roof({0, 2.3f, 0}, {2.2f, 0.7f, 1.5f}, tiles, wood);
    return well.Finish();
}

MeshData Fence() {
    Shape fence;
    for (float x : {-1.0f, 0.0f, 1.0f}) fence.Box({x, 0.45f, 0}, {0.13f, 1.0f, 0.13f}, wood);
    for (float y : {0.35f, 0.75f}) fence.Box({0, y, -0.09f}, {2.0f, 0.13f, 0.06f}, wood * 1.08f);
    return fence.Finish();
}

MeshData Rock() {
    Shape rock;
    rock.Blob({0, 0.2f, 0}, {0.9f, 0.55f, 0.7f}, stone, 0.2f);
    rock.Blob({0.7f, 0.1f, 0.4f}, {0.4f, 0.3f, 0.4f}, stone * 1.08f, 0.2f);
    return rock.Finish();
}

MeshData Lantern() {
    Shape lantern;
    lantern.Lathe({{0, 0.14f}, {0.15f, 0.07f}, {2.1f, 0.05f}}, timber, 7);
    lantern.Box({0, 2.3f, 0}, {0.26f, 0.34f, 0.26f}, glow, glow);
    lantern.Lathe({{2.47f, 0.26f}, {2.68f, 0.02f}}, slate, 6);
    return lantern.Finish();
}

// A gate over the road: two posts with a roof.
MeshData Gate() {
    Shape gate;
    for (float x : {-1.6f, 1.6f}) {
        gate.Box({x, 0.2f, 0}, {0.6f, 0.5f, 0.6f}, stone);
        gate.Box({x, 1.7f, 0}, {0.28f, 2.9f, 0.28f}, timber);
    }
    gate.Box({0, 2.6f, 0}, {3.9f, 0.2f, 0.2f}, timber);
    gate.Box({0, 2.25f, 0}, {1.3f, 0.5f, 0.08f}, wood, wood);
    gate.Roof({0, 3.35f, 0}, {4.6f, 0.8f, 1.5f}, tiles, wood);
    return gate.Finish();
}

// Builds a patch of flowers. With `fromAfar`, builds the simpler version for large distances: the usual simplifier
// would remove the stems, and the blossoms would lie in the grass.
MeshData Flowers(bool fromAfar = false) {
    Shape flowers;
    Random chance(11);
    for (int i = 0; i < 9; ++i) {
        Vec3 at{chance.Range(-0.7f, 0.7f), 0, chance.Range(-0.7f, 0.7f)};
        const float tall = chance.Range(0.2f, 0.4f);
        const Color color = i % 3 == 0 ? glow * 0.8f : i % 3 == 1 ? blossom : Color{0.55f, 0.5f, 0.9f, 1};
        if (fromAfar) {
            flowers.Lathe({{0, 0.016f}, {tall, 0.016f}}, leaves, 2, at);
            flowers.Lathe({{tall - 0.03f, 0.09f}, {tall + 0.05f, 0}}, color, 4, at);
        } else {
            flowers.Box(at + Vec3{0, tall / 2, 0}, {0.025f, tall, 0.025f}, leaves);
            flowers.Blob(at + Vec3{0, tall, 0}, {0.08f, 0.05f, 0.08f}, color, 0.1f);
        }
    }
    return flowers.Finish();
}

}  // namespace

std::vector<std::pair<std::string, MeshData>> VillageMeshes(const std::string& scene) {
    std::vector<std::pair<std::string, MeshData>> all;
    all.emplace_back("Ground", Ground(Shade(scene)));
    all.emplace_back("Oak", RoundTree(leaves));
    all.emplace_back("Cherry", RoundTree(blossom));
    all.emplace_back("Fir", Fir());
    all.emplace_back("RedHouse", House(tiles));
    all.emplace_back("BlueHouse", House(slate));
    all.emplace_back("Well", Well());
    all.emplace_back("Fence", Fence());
    all.emplace_back("Rock", Rock());
    all.emplace_back("Lantern", Lantern());
    all.emplace_back("Flowers", Flowers());
    AddSimpler(all.back().second, 0.01f);
    all.back().second.simpler.push_back({Flowers(true), 0.15f});
    all.emplace_back("Gate", Gate());
    const std::map<std::string, std::vector<float>> errors{
        {"Oak", {0.08f}}, {"Cherry", {0.08f}}, {"Fir", {0.08f}}, {"Rock", {0.03f}}};
    for (auto& [name, mesh] : all)
        if (auto known = errors.find(name); known != errors.end())
            for (float error : known->second) AddSimpler(mesh, error);
    return all;
}

void WriteVillageSteps(const fs::path& target) {
    WriteSteps(target / "map/village.ab/Steps.data.json", 120,
               [](float x, float z) { return OffPath(x - 60, z - 60) < 1.5f ? Underfoot::Path : Underfoot::Grass; });
}

}  // namespace sample
