// Models of the items that monsters drop: small enough for a bag, but large enough to be seen in the grass.
#include "engine/math/Random.h"
#include "engine/text/Text.h"
#include "sample/models/Models.h"
#include "sample/models/Palette.h"
#include "sample/models/Shape.h"

namespace sample {
namespace {

using namespace engine;

constexpr Color gold{1.15f, 0.85f, 0.3f, 1}, jelly{0.5f, 0.95f, 0.68f, 1}, bone{0.98f, 0.95f, 0.84f, 1},
    ember{1.5f, 0.6f, 0.2f, 1};

MeshData Coins(int count, float radius) {
    Shape pile;
    Random random(count);
    for (int i = 0; i < count; ++i) {
        const float share = float(i) / float(count);
        pile.offset = HeadingDirection(random.Range(0.0f, 360.0f)) * (radius * (1 - share) * random.Range(0.4f, 1.0f)) +
                      Vec3::up * (share * radius * 0.8f);
        pile.turn = Quat::Euler(random.Range(-25.0f, 25.0f), 0, random.Range(-25.0f, 25.0f));
        pile.Lathe({{-0.015f, 0}, {-0.015f, 0.1f}, {0.015f, 0.1f}, {0.015f, 0}}, gold, 10);
    }
    return pile.Finish();
}

MeshData Jelly() {
    Shape drop;
    drop.Blob({0, 0, 0}, {0.17f, 0.15f, 0.17f}, jelly, 0.03f);
    drop.Blob({0, 0.14f, 0}, {0.06f, 0.07f, 0.06f}, jelly * 1.1f, 0);
    return drop.Finish();
}

MeshData Tusk() {
    Shape tusk;
    for (int i = 0; i < 6; ++i) {
        const float bend = float(i) * 14;
        tusk.offset = {0.16f * std::sin(bend * kPi / 180), -0.18f + 0.07f * float(i), 0};
        tusk.turn = Quat::Euler(0, 0, -bend);
        const float wide = 0.07f - 0.011f * float(i);
        tusk.Lathe({{-0.05f, wide}, {0.05f, wide - 0.011f}}, bone, 8);
    }
    return tusk.Finish();
}

MeshData Heart() {
    Shape heart;
    heart.Lathe({{-0.3f, 0}, {0, 0.2f}, {0.1f, 0.2f}, {0.25f, 0}}, ember, 6);
    heart.Blob({0, -0.12f, 0}, {0.2f, 0.08f, 0.2f}, stone * 0.8f, 0.08f);
    return heart.Finish();
}

}  // namespace

void WriteLoot(const fs::path& target) {
    for (auto& [name, mesh] : {std::pair("Coins", Coins(6, 0.2f)),
                               {"Treasure", Coins(34, 0.42f)},
                               {"Jelly", Jelly()},
                               {"Tusk", Tusk()},
                               {"Heart", Heart()}})
        WriteGenerated(target / fmt::format("effect/{}.ab/{}.mesh", ToLower(name), name), mesh.Write());
}

}  // namespace sample
